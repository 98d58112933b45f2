using Skyloom;

namespace Lexora.Services;

/// <content>Debug options that control the backend.</content>
public sealed partial class GlobalDebugOptions
{
    private const string SegmentFlag = "segment";

    private readonly List<string> segments = [];
    private bool isRestorationImmune;
    private string chosenSegment = "";

    private static IInternalDevTools? Tools => SkyloomService.Instance.SDK?.InternalDevTools;

    /// <summary>Options for the player's segment. Available after the list of segments has been loaded.</summary>
    private IEnumerable<DebugOption> SegmentOptions =>
        segments.Count == 0
            ? []
            :
            [
                new DebugField(RemoteConfig, "Current segment", 0, () =>
                    Stepper.Build(Box.Sized(520, 72), segments, segments.IndexOf(chosenSegment), index =>
                        chosenSegment = segments[index]
                    )
                ),
                new DebugAction(RemoteConfig, "Change segment", 0, () => SubmitSegment().Forget()),
            ];

    private async Task UpdateMyUser()
    {
        if (Tools is not { } tools)
        {
            DebugService.ShowWarning("Skyloom SDK is not available. Unable to update restoration immunity.");
            return;
        }

        var outcome = await tools.Account.UpdateMyUser(isRestorationImmune);
        if (outcome.IsOk)
        {
            DebugService.ShowMessage(
                $"Updated Skyloom user. Restoration immunity: {outcome.Value.RestorationImmunityEnabled}"
            );
        }
        else
        {
            DebugService.ShowError($"UpdateMyUser failed: {outcome.Status.Kind} - {outcome.ErrorReport}");
        }
    }

    private async Task ListFeatureFlagDefinitions()
    {
        if (Tools is not { } tools)
        {
            DebugService.ShowWarning("Skyloom SDK is not available. Unable to list feature flag definitions.");
            return;
        }

        var outcome = await tools.Personalization.ListFeatureFlagDefinitions([]);
        if (!outcome.IsOk)
        {
            DebugService.ShowError($"ListFeatureFlagDefinitions failed: {outcome.Status.Kind} - {outcome.ErrorReport}");
            return;
        }

        var names = outcome
            .Value.FirstOrDefault(static flag => flag.Key == SegmentFlag)
            .Variations?.Select(SkyloomValues.AsString)
            .OfType<string>()
            .Where(static name => name.Length > 0)
            .ToList();
        if (names is not { Count: > 0 })
        {
            DebugService.ShowError(
                names == null && outcome.Value.Count > 0
                    ? "ListFeatureFlagDefinitions failed: Feature flag segment not found"
                    : "ListFeatureFlagDefinitions failed. Response is null or empty"
            );
            return;
        }

        if (segments.Count == 0)
        {
            segments.AddRange(names);
            chosenSegment = SkyloomService.Instance.SegmentName ?? "";
        }

        Log.Info(
            $"[DebugService] Actual segments list:\n{string.Concat(names.Index().Select(static name => $"{name.Index + 1}: {name.Item}\n"))}"
        );
        DebugService.ShowMessage($"{names.Count} segments to choose from");
    }

    private async Task SubmitSegment()
    {
        if (Tools is not { } tools)
        {
            DebugService.ShowWarning("Skyloom SDK is not available. Unable to submit segment change.");
            return;
        }

        var outcome = await tools.Personalization.SubmitMyPendingFeatureFlagVariation(SegmentFlag, chosenSegment);
        if (!outcome.IsOk)
        {
            DebugService.ShowError(
                $"SubmitMyPendingFeatureFlagVariation failed: {outcome.Status.Kind} - {outcome.ErrorReport}"
            );
            return;
        }

        // The new segment applies after a restart.
        DebugService.ShowMessage($"Submitted segment change to {chosenSegment}");
        Desktop.Quit();
    }
}
