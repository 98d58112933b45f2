namespace Lexora.Kit;

/// <summary>A slab that can be pressed: its face sinks under the pointer, and a press that ends on it counts.</summary>
public sealed class Button : Component, IPointerDown, IPointerUp, IPointerClick, IPointerLost
{
    private const float PressTime = 0.06f;
    private const float ReleaseTime = 0.12f;

    private readonly Shape shape = new();
    private readonly SceneObject face = new("Face");
    private readonly Picture icon = new();
    private readonly Label label = new();
    private Coat coat = Coat.Porcelain;
    private bool interactable = true;
    private float sunk;

    /// <summary>Called for each press.</summary>
    public Action? Clicked { get; set; }

    /// <summary>What is written on a button that was built with an icon or a text.</summary>
    public string Text
    {
        get => label.Text;
        set
        {
            label.Text = value;
            label.Object.Active = value.Length > 0;
            var (height, size) = (Box.Size.Y, TextLayout.Measure(value, label.Style));
            icon.Box.Size = new(value.Length > 0 ? 1.1f * label.Style.Size : 0.55f * height);

            // Some languages need more words than there is room for; then they are written smaller.
            var room = Box.Size.X - 0.5f * height - (icon.Object.Active ? icon.Box.Size.X + Gap(height) : 0);
            label.Box.Size = new(Math.Min(size.Width + 2, room), size.Height);
            (Locally.IsRightToLeft ? icon.Object : label.Object).MoveToFront();
        }
    }

    public Coat Coat
    {
        get => coat;
        set
        {
            coat = value;
            Show();
        }
    }

    public bool Interactable
    {
        get => interactable;
        set
        {
            interactable = value;
            Show();
        }
    }

    /// <summary>A button as a tree of its own; what stands on its face is laid side by side in the middle.</summary>
    public static SceneObject Build(string name, Box box, Coat coat, Action? clicked, params SceneObject[] content) =>
        new Button { coat = coat, Clicked = clicked }.Build(name, box, content);

    /// <summary>A button with an icon, a text or both.</summary>
    public static SceneObject Build(string name, Box box, Coat coat, string icon, string text, Action? clicked, bool isHalf = false)
    {
        var button = new Button { coat = coat, Clicked = clicked };
        (button.icon.Name, button.label.Style) = (icon, TextStyles.Button(coat, box.Size.Y, isHalf));
        var root = button.Build(name, box, new("Icon") { Box.Square(0), button.icon }, new("Text") { Box.Square(0), button.label });
        button.icon.Object.Active = icon.Length > 0;
        button.Text = text;
        return root;
    }

    public void OnPointerDown(PointerEvent press)
    {
        if (interactable)
        {
            Sink(1, PressTime, Ease.Out);
        }
    }

    public void OnPointerUp(PointerEvent release) => Sink(0, ReleaseTime, Ease.OutBack);

    public void OnPointerLost() => Sink(0, ReleaseTime, Ease.OutBack);

    public void OnPointerClick(PointerEvent press)
    {
        if (interactable)
        {
            AudioService.PlaySFX("button_click");
            HapticsManager.Instance.PlayLightImpact();
            Clicked?.Invoke();
        }
    }

    protected override void OnCreated() => Show();

    private static float Gap(float height) => MathF.Round(0.14f * height);

    private SceneObject Build(string name, Box box, params SceneObject[] content)
    {
        face.Add(new Stack { Spacing = Gap(box.Size.Y) });
        foreach (var part in content)
        {
            face.Add(part);
        }

        return new(name) { box, new KeptPicture(), shape, this, face };
    }

    private void Sink(float to, float time, Ease ease)
    {
        Tween.Kill(this);
        var from = sunk;
        Tween.Run(this, time, t => Show(from + (to - from) * t), ease, clock: Time.Unscaled);
    }

    private void Show() => Show(sunk);

    private void Show(float pressed)
    {
        sunk = pressed;
        if (!IsAttached)
        {
            return;
        }

        var worn = interactable ? coat : Coat.Disabled;
        (icon.Tint, label.Style) = (worn.Text, label.Style with { Fill = worn.Text });
        var body = Bodies.Button(worn, Box.Height);
        shape.Body = body.Pressed(pressed);
        face.Box.Size = new(0, -body.Depth);
        face.Box.Position = new(0, body.Depth / 2 - shape.Body.Sunk);
    }
}
