namespace Lexora.Configs;

/// <summary>The order in which the lobby opens popups of its own accord.</summary>
public sealed class PopUpPriorityCollection : AbstractConfig
{
    public List<PopUpType> _orderedPopUps = [];

    public List<PopUpType> OrderedPopUps => _orderedPopUps;
}
