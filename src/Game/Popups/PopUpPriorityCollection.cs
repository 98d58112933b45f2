namespace Lexora.Configs;

/// <summary>
/// Order in which the lobby automatically opens the holiday offer and the gifts for returning players.
/// </summary>
public sealed class PopUpPriorityCollection : AbstractConfig
{
    public List<PopUpType> _orderedPopUps = [];

    public List<PopUpType> OrderedPopUps => _orderedPopUps;
}
