namespace Vex.Locally;

/// <summary>A label that shows a localized text.</summary>
public sealed class LocallyTmpText : Label
{
    /// <summary>Key of the text. If empty, the label's own text is kept.</summary>
    public string locallyKey { get; init; } = "";

    protected override void OnCreated() => Subscribe(SetText, Locally.ObserveLanguage, Locally.StopObservingLanguage);

    private void SetText()
    {
        if (locallyKey.Length > 0)
        {
            Text = Locally.GetLocal(locallyKey);
        }
    }
}
