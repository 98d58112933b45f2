namespace Vex.Locally;

/// <summary>A label that shows one text of the game in the player's language.</summary>
public sealed class LocallyTmpText : Label
{
    /// <summary>The name of the text; without one the label keeps what it was given.</summary>
    public string locallyKey { get; init; } = "";

    protected override void OnCreated() => Locally.ObserveLanguage(SetText);

    protected override void OnDestroyed() => Locally.Unfollow(SetText);

    private void SetText()
    {
        if (locallyKey.Length > 0)
        {
            Text = Locally.GetLocal(locallyKey);
        }
    }
}
