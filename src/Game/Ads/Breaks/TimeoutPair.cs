using System.Text.Json.Serialization;

namespace Lexora.Configs;

/// <summary>Seconds from the start of a level to the first ad break, and from each ad break to the next.</summary>
[JsonConverter(typeof(TimeoutPairConverter))]
public sealed class TimeoutPair
{
    public int StartTimeout;
    public int Timeout;
}
