using System.Text.Json.Serialization;

namespace Lexora.Configs;

/// <summary>Seconds until the first ad break of a level, and between further ones.</summary>
[JsonConverter(typeof(TimeoutPairConverter))]
public sealed class TimeoutPair
{
    public int StartTimeout;
    public int Timeout;
}
