namespace Lexora.DLC;

/// <summary>Types of events with downloadable art.</summary>
public enum DLCEventType
{
    Unknown,
    HolidayOffer,
    SeasonEvent,
}
