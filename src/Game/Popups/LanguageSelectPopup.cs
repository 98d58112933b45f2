namespace Lexora.Popups;

/// <summary>Lets the player choose the language of the game.</summary>
public sealed class LanguageSelectPopup : PopUp
{
    /// <param name="openSource">What the player comes from.</param>
    /// <param name="onLanguageChanged">Told the language before and the new one.</param>
    /// <param name="onClose">Called when the player has chosen.</param>
    public void Initialize(TransitionScreenType openSource, Action<string, string>? onLanguageChanged, Action? onClose) =>
        onClose?.Invoke();
}
