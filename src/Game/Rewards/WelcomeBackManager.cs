using System.Diagnostics.CodeAnalysis;

namespace Lexora.WelcomeBack;

/// <summary>Gifts for players who come back after a while. The game has none yet.</summary>
public sealed class WelcomeBackManager : SceneSingleton<WelcomeBackManager>
{
    public bool TryOpenAutoCollectPopup([NotNullWhen(true)] out PopUp? popUp)
    {
        popUp = null;
        return false;
    }
}
