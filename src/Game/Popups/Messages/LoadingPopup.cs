namespace Lexora.Popups;

/// <summary>Holds the player back while something has to be brought.</summary>
public sealed class LoadingPopup : PopUp
{
    public override bool UseSystemBackButton => false;

    public static SceneObject Build() => new LoadingPopup().With(Card.Build(Box.Sized(440, 380), WaitingTiles.Build(99)));

    /// <param name="autoClose">Whether it goes by itself, after this many seconds.</param>
    public void Initialize(bool autoClose, float delay)
    {
        if (autoClose)
        {
            Tween.Delay(delay, ClosePopup, this);
        }
    }

    public void ClosePopup() => Close();
}
