using Lexora.Engine;

namespace Lexora.Kit;

/// <summary>A slab that can be pressed: its face sinks under the pointer, and a press that ends on it counts.</summary>
public sealed class Button : Component, IPointerDown, IPointerUp, IPointerClick, IPointerLost
{
    private const float PressTime = 0.06f;
    private const float ReleaseTime = 0.12f;

    private readonly Shape shape = new();
    private readonly SceneObject face = new("Face");
    private Coat coat = Coat.Porcelain;
    private bool interactable = true;
    private float sunk;

    /// <summary>Called for each press.</summary>
    public Action? Clicked { get; set; }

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
    public static SceneObject Build(string name, Box box, Coat coat, Action? clicked, params SceneObject[] content)
    {
        var button = new Button { coat = coat, Clicked = clicked };
        button.face.Add(new Stack { Spacing = MathF.Round(0.14f * box.Size.Y) });
        foreach (var part in content)
        {
            button.face.Add(part);
        }

        return new(name) { box, new KeptPicture(), button.shape, button, button.face };
    }

    /// <summary>A button with an icon, a text or both.</summary>
    public static SceneObject Build(string name, Box box, Coat coat, string icon, string text, Action? clicked, bool isHalf = false)
    {
        var style = TextStyles.Button(coat, box.Size.Y, isHalf);
        var content = new List<SceneObject>();
        if (icon.Length > 0)
        {
            var side = text.Length > 0 ? 1.1f * style.Size : 0.55f * box.Size.Y;
            content.Add(new("Icon") { Box.Square(side), new Picture(icon, coat.Text) });
        }

        if (text.Length > 0)
        {
            var size = TextLayout.Measure(text, style);
            content.Add(new("Text") { Box.Sized(size.Width + 2, size.Height), new Label(text, style) });
        }

        return Build(name, box, coat, clicked, [.. content]);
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
            Clicked?.Invoke();
        }
    }

    protected override void OnCreated() => Show();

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

        var body = Bodies.Button(interactable ? coat : Coat.Disabled, Box.Height);
        var depth = body.Depth;
        var way = Math.Max(0, pressed) * (depth - 3);
        shape.Body = body with { Sunk = way, Depth = depth - way, Fill = pressed > 0.5f ? body.Fill.To : body.Fill };
        face.Box.Size = new(0, -depth);
        face.Box.Position = new(0, depth / 2 - way);
    }
}
