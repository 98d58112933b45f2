namespace Lexora.Observer;

/// <summary>The tutorial for daily goals has opened.</summary>
public record struct FTUEDailyGoalsStartedEvent(int level);

/// <summary>The tutorial for daily goals is completed.</summary>
public record struct FTUEDailyGoalsCompletedEvent;

/// <summary>The tutorial for categories has opened.</summary>
public record struct FTUECategoryStartedEvent(int level);

/// <summary>The tutorial for categories has closed, completed or not.</summary>
public record struct FTUECategoryCompletedEvent(int level);

/// <summary>The tutorial for hints has opened.</summary>
public record struct FTUEHintStartedEvent(int level);

/// <summary>The tutorial for hints has closed, completed or not.</summary>
public record struct FTUEHintCompletedEvent(int level);

/// <summary>The player received the hints at the end of the tutorial.</summary>
[Unused]
public record struct TutorialGiftReceivedEvent(int hintAmount, int level);
