using Lexora.Engine;
using Lexora.Managers;

namespace Lexora.Gameplay;

/// <summary>The badge on a picture word that tells what the picture shows.</summary>
public sealed class WordIconTooltip : Component
{
    private WordItemData? _wordData;
    private bool _isPictureWord;

    public void Initialize(WordItemData wordData, bool isPictureWord) => (_wordData, _isPictureWord) = (wordData, isPictureWord);

    public void Show() => Object.Active = _isPictureWord && _wordData != null;

    public void Hide() => Object.Active = false;

    public void OnClick()
    {
    }

    /// <summary>Back to rest, ready for the next tap.</summary>
    public void GoToIdle()
    {
    }
}
