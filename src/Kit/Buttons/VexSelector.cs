namespace OrreryGames.UI;

/// <summary>Lets the player select a number or an option with a button on each side of it.</summary>
public class VexSelector : Component
{
    public enum SelectorType
    {
        Int,
        Enum,
    }

    public SelectorType Type { get; init; }

    /// <summary>Whether stepping beyond the last value continues with the first one, and vice versa.</summary>
    public bool Loop { get; init; }

    /// <summary>Minimum value of a number selector.</summary>
    public int _Min { get; init; }

    /// <summary>
    /// Maximum value of a number selector. If it is 0, the value has neither a minimum nor a maximum.
    /// </summary>
    public int _Max { get; init; }

    public int _Increments { get; init; } = 1;

    /// <summary>Text keys of the options.</summary>
    public List<string> EnumOptions { get; init; } = [];

    public VexMultipleTextLocally? DisplayText { get; init; }

    public required OrreryButton LeftButton { get; init; }

    public required OrreryButton RightButton { get; init; }

    public int CurrentIndex { get; private set; }

    /// <summary>Called when the player changes the value, with the number or the index of the option.</summary>
    public Action<int>? OnValueChanged { get; set; }

    public int Min => Type == SelectorType.Enum ? 0 : _Min;

    public int Max => Type == SelectorType.Enum ? Math.Max(0, EnumOptions.Count - 1) : _Max;

    public int Increments => Type == SelectorType.Enum ? 1 : _Increments;

    private bool IsLimited => Type == SelectorType.Enum || Max != 0;

    public void SetIndex(int index)
    {
        CurrentIndex = index;
        UpdateButtons();
        ValueChanged(index);
    }

    protected virtual void ValueChanged(int index)
    {
        if (Type == SelectorType.Enum)
        {
            EnumValueChanged(index);
        }
        else
        {
            IntValueChanged(index);
        }
    }

    protected virtual void EnumValueChanged(int index) =>
        DisplayText?.SetTextByKey(EnumOptions.ElementAtOrDefault(index) ?? "");

    protected virtual void IntValueChanged(int index) => DisplayText?.SetTextByValue($"{index}");

    protected override void OnStarted()
    {
        UpdateButtons();
        ValueChanged(CurrentIndex);
        LeftButton.OnClicked += StepBack;
        RightButton.OnClicked += StepForward;
        LeftButton.OnLongClicked += RunBack;
        RightButton.OnLongClicked += RunForward;
    }

    private void StepBack() => Scroll(-Increments);

    private void StepForward() => Scroll(Increments);

    private void RunBack() => Run(token => Count(LeftButton, -Increments, token));

    private void RunForward() => Run(token => Count(RightButton, Increments, token));

    /// <summary>Changes the value repeatedly while the button is held, in growing steps.</summary>
    private async Task Count(OrreryButton button, int step, CancellationToken token)
    {
        for (var passed = 0; button is { IsHeld: true, Interactable: true }; passed++)
        {
            Scroll(step * (1 + passed * passed / 400));
            await Frame.Delay(0.08, Time.Unscaled, token);
        }
    }

    private void Scroll(int step)
    {
        var target = CurrentIndex + step;
        if (IsLimited)
        {
            target =
                !Loop ? Math.Clamp(target, Min, Max)
                : target < Min ? Max
                : target > Max ? Min
                : target;
        }

        SetIndex(target);
        OnValueChanged?.Invoke(target);
    }

    private void UpdateButtons()
    {
        if (IsLimited && !Loop)
        {
            LeftButton.SetButtonEnabled(CurrentIndex > Min);
            RightButton.SetButtonEnabled(CurrentIndex < Max);
        }
    }
}
