namespace Lexora.Services;

/// <summary>Changes what becomes of a hint's marks when the next hint comes.</summary>
public sealed class HintBehaviourConfigsUpdater : ConfigsUpdater
{
    protected override string Value => $"{Settings.HintBehaviour}";

    protected override void SelectNextValue() =>
        Settings.HintBehaviour =
            Settings.HintBehaviour == HintBehaviour.ResetOnNextHint
                ? HintBehaviour.Persistent
                : HintBehaviour.ResetOnNextHint;
}
