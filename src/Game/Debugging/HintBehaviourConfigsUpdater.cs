namespace Lexora.Services;

/// <summary>Changes whether the tiles of a hint stay highlighted when the next hint is used.</summary>
public sealed class HintBehaviourConfigsUpdater : ConfigsUpdater
{
    protected override string Value => $"{Settings.HintBehaviour}";

    protected override void SelectNextValue() =>
        Settings.HintBehaviour =
            Settings.HintBehaviour == HintBehaviour.ResetOnNextHint
                ? HintBehaviour.Persistent
                : HintBehaviour.ResetOnNextHint;
}
