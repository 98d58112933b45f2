namespace Lexora.Kit;

/// <summary>Builds round pictures: emblems, which overlap the upper edge of a card, and medals.</summary>
public static class Emblem
{
    private const float Radius = 132;

    /// <summary>Builds an emblem with a picture. The caller adds it to the card.</summary>
    /// <param name="hasRays">Whether to surround the emblem with rays. Use them only for good news.</param>
    public static SceneObject Build(string picture, SKColor tint, SKColor? ink = null, bool hasRays = false)
    {
        var sign = new SceneObject("Picture") { Box.Square(150), new Picture(picture, ink ?? Palette.Ink) };
        return hasRays ? BuildWithRays(tint, sign) : Build(tint, sign);
    }

    /// <summary>Builds an emblem with rays, for good news.</summary>
    public static SceneObject BuildWithRays(SKColor tint, params SceneObject[] content)
    {
        var emblem = Build(tint, content);
        AddRays(emblem, Radius, 7, 150);
        return emblem;
    }

    /// <summary>Builds an emblem with any content on its disc.</summary>
    public static SceneObject Build(SKColor tint, params SceneObject[] content) =>
        Disc(OnEdge(Radius, -6), Palette.Paper, Palette.ClaySide, tint, 22, content);

    /// <summary>Builds a golden medal with rays, for something that the player has achieved.</summary>
    /// <param name="sweep">The angle that the rays cover, in degrees. Its center is at the top.</param>
    public static SceneObject Medal(Box box, int rays, float sweep, params SceneObject[] content)
    {
        var radius = box.Size.X / 2;
        var medal = Disc(
            box,
            Palette.Sun.Mix(SKColors.White, 0.12f),
            SurfaceStyle.Sun.Side,
            Palette.Sun.Mix(SKColors.White, 0.5f),
            0.15f * radius,
            content
        );
        AddRays(medal, radius, rays, sweep);
        return medal;
    }

    /// <summary>Returns a box centered on the card's upper edge.</summary>
    public static Box OnEdge(float radius, float y) =>
        Box.Square(2 * radius, Anchor.Top with { Pivot = new(0.5f) }, 0, y);

    private static SceneObject Disc(
        Box box,
        SKColor rim,
        SKColor side,
        SKColor tint,
        float width,
        SceneObject[] content
    )
    {
        var disc = new SceneObject("Emblem")
        {
            box,
            new IgnoreLayout(),
            new SceneObject("Rim")
            {
                Box.Stretch(bottom: -9),
                new Shape(Bodies.Flat(rim) with { Depth = 9, Side = side }),
            },
            new SceneObject("Disc") { Box.Stretch(width, width, width, width), new Shape(Bodies.Flat(tint)) },
        };
        Array.ForEach(content, disc.Add);
        return disc;
    }

    /// <summary>Surrounds a round picture with rays.</summary>
    /// <param name="sweep">The angle that the rays cover, in degrees. Its center is at the top.</param>
    public static void AddRays(SceneObject disc, float radius, int count, float sweep)
    {
        var rays = new SceneObject("Rays")
        {
            new Rays
            {
                Radius = radius,
                Count = count,
                Sweep = sweep,
            },
        };
        disc.Add(rays);
        rays.MoveToBack();
    }
}
