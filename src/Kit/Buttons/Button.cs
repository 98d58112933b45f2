namespace Lexora.Kit;

/// <summary>A slab that can be pressed: its face sinks under the pointer.</summary>
public sealed class Button : OrreryButton
{
    private const float PressTime = 0.06f;
    private const float ReleaseTime = 0.12f;

    private readonly Shape shape = new();
    private readonly Picture icon = new();
    private readonly Label label = new();
    private readonly Caption caption = new();
    private readonly SceneObject face = new("Face");
    private bool looksEnabled = true;
    private float sunk;

    /// <summary>What is written on it: the name of a text, or the words.</summary>
    public string Text
    {
        get => caption.Words;
        set
        {
            caption.Words = value;
            caption.Object.Active = value.Length > 0;
            icon.Box.Size = new(value.Length > 0 ? 1.1f * label.Style.Size : 0.55f * Box.Size.Y);
            face.Get<Line>()!.Arrange();
        }
    }

    /// <summary>The name of the picture before the text.</summary>
    public string Icon
    {
        set => icon.Name = value;
    }

    public SurfaceStyle Style
    {
        get;
        set
        {
            field = value;
            Show(sunk);
        }
    } = SurfaceStyle.Sun;

    /// <summary>The largest radius that its corners may have.</summary>
    public float MaxCornerRadius
    {
        get;
        set
        {
            field = value;
            Show(sunk);
        }
    } = 56;

    /// <summary>Shows that it is the next thing to press, or that one more press will do it.</summary>
    public bool IsHighlighted
    {
        get;
        set
        {
            field = value;
            Show(sunk);
        }
    }

    /// <summary>A button with a text, an icon or both.</summary>
    /// <param name="isHalf">Whether it shares its line with another one.</param>
    public static SceneObject Build(
        Box box,
        string text,
        Action? clicked,
        SurfaceStyle? style = null,
        string icon = "",
        bool isHalf = false
    )
    {
        var button = new Button { Style = style ?? SurfaceStyle.Sun, OnClicked = clicked };
        var height = box.Size.Y;
        (button.icon.Name, button.label.Style) = (icon, TextStyles.Button(button.Style, height, isHalf));
        var words = new SceneObject("Text") { Box.Square(0), button.label, button.caption };
        button.face.Add(
            new Line
            {
                Text = words,
                Spacing = MathF.Round(0.14f * height),
                Padding = new(0.25f * height, 0, 0.25f * height, 0),
            }
        );
        button.face.Add(new SceneObject("Icon") { Box.Square(0), button.icon });
        button.face.Add(words);
        button.icon.Object.Active = icon.Length > 0;
        var root = button.Build(text.Length > 0 ? text : icon, box);
        button.Text = text;
        return root;
    }

    /// <summary>A button that costs money, coins or an advert.</summary>
    /// <inheritdoc cref="Build(Box, string, Action?, SurfaceStyle?, string, bool)"/>
    public static SceneObject Price(
        Box box,
        string text,
        Action clicked,
        SurfaceStyle? style = null,
        string icon = "",
        bool isHalf = false
    )
    {
        var price = Build(box, text, clicked, style, icon, isHalf);
        price.Get<Button>()!.HasPrice = true;
        return price;
    }

    /// <summary>A button with anything on its face.</summary>
    public static SceneObject Build(Box box, SurfaceStyle style, Action? clicked, params SceneObject[] content)
    {
        var button = new Button { Style = style, OnClicked = clicked };
        foreach (var part in content)
        {
            button.face.Add(part);
        }

        return button.Build("Button", box);
    }

    protected override void OnCreated() => Show(sunk);

    protected override void ShowEnabled(bool enabled)
    {
        looksEnabled = enabled;
        Show(sunk);
    }

    protected override void Pressed(bool pressed)
    {
        base.Pressed(pressed);
        Tween.Kill(shape);
        var (from, to) = (sunk, pressed ? 1 : 0);
        var (time, ease) = pressed ? (PressTime, Ease.Out) : (ReleaseTime, Ease.OutBack);
        Tween.Run(shape, time, t => Show(from + (to - from) * t), ease, clock: Time.Unscaled);
    }

    private SceneObject Build(string name, Box box) => new(name) { box, new BitmapCache(), shape, this, face };

    private void Show(float pressed)
    {
        sunk = pressed;
        if (!IsAttached)
        {
            return;
        }

        var worn =
            !looksEnabled ? SurfaceStyle.Disabled
            : IsHighlighted ? SurfaceStyle.Target
            : Style;
        (icon.Tint, label.Style) = (worn.Text, label.Style with { Fill = worn.Text });
        var body = Bodies.Button(worn, Box.Height, MaxCornerRadius);
        shape.Body = (IsHighlighted ? body.Highlighted(Palette.Sun) : body).Pressed(pressed);
        face.Box.Size = new(0, -body.Depth);
        face.Box.Position = new(0, body.Depth / 2 - shape.Body.PressOffset);
    }
}
