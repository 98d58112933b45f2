namespace Lexora.DLC;

/// <summary>The kind of event that downloaded art belongs to.</summary>
public enum DLCEventType
{
    Unknown,
    HolidayOffer,
    SeasonEvent,
}
