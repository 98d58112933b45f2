namespace Lexora.Configs;

/// <summary>Order of the popups that the lobby opens automatically.</summary>
public sealed class PopUpPriorityCollection : AbstractConfig
{
    public List<PopUpType> _orderedPopUps = [];

    public List<PopUpType> OrderedPopUps => _orderedPopUps;
}
