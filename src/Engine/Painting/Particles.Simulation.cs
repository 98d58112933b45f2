/*
 * Moves the particles and draws them as copies of one prerendered sprite. Start creates a particle
 * and moves it by the time it is late; after that, Move(step) advances all of them once per
 * update. Move only marks particles as expired, and OnUpdate removes them after the listeners have
 * been notified. Drawing, bounds and the target check use PlaceOf, because a homing particle is
 * seen elsewhere than its stored Place. Places have y up, so y is negated for the canvas.
 */
using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

public sealed partial class Particles
{
    private SKImage? sprite;
    private (string Picture, SKColor Tint, float Size, float Scale) spriteLook;

    protected internal override SKRect VisualBounds(SKRect box)
    {
        var ink = SKRect.Empty;
        foreach (var particle in aliveParticles)
        {
            var position = PlaceOf(particle);
            // Scales below 1 count as 1, so with a Size of 56 the reach is at least 42 to each
            // side of the center.
            var reach = 0.75f * Size * Math.Max(1, Scale.At(particle.Progress, particle.RandomFactor));
            ink = Painter.Join(
                ink,
                new(position.X - reach, -position.Y - reach, position.X + reach, -position.Y + reach)
            );
        }

        return ink;
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box)
    {
        var matrix = canvas.TotalMatrix;
        // Length of the transformed x axis, which gives the scale even when the canvas is turned:
        // 3 and 4 give 5.
        var scale = MathF.Sqrt(matrix.ScaleX * matrix.ScaleX + matrix.SkewY * matrix.SkewY);
        if (scale == 0 || aliveParticles.Count == 0)
        {
            return;
        }

        var image = Sprite(scale);
        using var paint = new SKPaint();
        foreach (var particle in aliveParticles)
        {
            var position = PlaceOf(particle);
            var size = Scale.At(particle.Progress, particle.RandomFactor);
            // The center is mapped to device pixels here because both ways of drawing below
            // replace the matrix. The sprite already contains the canvas scale, so only the
            // particle's own scale is still applied.
            var center = matrix.MapPoint(position.X, -position.Y);
            paint.Color = SKColors.White.WithAlpha(
                (byte)(255 * Math.Clamp(Opacity.At(particle.Progress, particle.RandomFactor), 0, 1))
            );
            if (size == 1)
            {
                // Draw at whole pixels, which takes a fifth of the time.
                canvas.ResetMatrix();
                canvas.DrawImage(
                    image,
                    MathF.Round(center.X - image.Width / 2f),
                    MathF.Round(center.Y - image.Height / 2f),
                    new SKSamplingOptions(),
                    paint
                );
                continue;
            }

            canvas.SetMatrix(SKMatrix.CreateScaleTranslation(size, size, center.X, center.Y));
            canvas.DrawImage(
                image,
                -image.Width / 2f,
                -image.Height / 2f,
                new SKSamplingOptions(SKFilterMode.Linear),
                paint
            );
        }

        // Painter sets the matrix once for several graphics of an object, so it must be put back
        // for the next one.
        canvas.SetMatrix(matrix);
    }

    protected override void OnDestroyed() => sprite?.Dispose();

    private Particle Start(float age = 0)
    {
        var random = Random.Shared;
        var box = Box.DrawingRect;
        // The random term runs from -1 to 1, so a Direction of 90 and a Spread of 30 give 60 to
        // 120 degrees. Sine is used for x and cosine for y because 0 points straight up.
        var angle = (Direction + (2 * random.NextSingle() - 1) * Spread) * MathF.PI / 180;
        var particle = new Particle
        {
            Lifetime = Lifetime.At(0, random.NextSingle()),
            RandomFactor = random.NextSingle(),
            Place = new(box.Left + random.NextSingle() * box.Width, -box.Top - random.NextSingle() * box.Height),
            Speed = Speed.At(0, random.NextSingle()) * new Vector2(MathF.Sin(angle), MathF.Cos(angle)),
        };
        Move(particle, age);
        return particle;
    }

    /// <summary>
    /// Moves all particles. Returns how many of them have entered the target's area and how many have left it.
    /// </summary>
    private (int Arrived, int Left) Move(float step)
    {
        var arrived = 0;
        var left = 0;
        foreach (var particle in aliveParticles)
        {
            Move(particle, step);
            particle.IsExpired |= particle.Age >= particle.Lifetime;
            // A homing particle whose lifetime is over counts as arrived even if the target
            // doesn't contain its position.
            var isAtTarget =
                Target != null
                && ((IsHoming && particle.IsExpired) || Target.Contains(Box.ToCanvas(PlaceOf(particle))));
            // Only a change counts, so a particle that stays inside the target is reported once.
            if (isAtTarget == particle.HasArrived)
            {
                continue;
            }

            particle.HasArrived = isAtTarget;
            particle.IsExpired |= isAtTarget ? EndsOnArrival : EndsOnExit;
            if (isAtTarget)
            {
                arrived++;
            }
            else
            {
                left++;
            }
        }

        return (arrived, left);
    }

    private void Move(Particle particle, float step)
    {
        particle.Age += step;
        var progress = particle.Progress;
        var random = particle.RandomFactor;
        particle.Place +=
            step * (particle.Speed + new Vector2(Drift.X.At(progress, random), Drift.Y.At(progress, random)));

        var rect = Box.DrawingRect;
        var center = new Vector2(rect.MidX, -rect.MidY);
        var fromCenter = particle.Place - center;
        // Normalizing a zero vector would give NaN, and a particle exactly at the center has no
        // direction to move or turn in anyway.
        if (fromCenter != Vector2.Zero)
        {
            fromCenter += step * Radial.At(progress, random) * Vector2.Normalize(fromCenter);
            particle.Place =
                center
                + Vector2.Transform(
                    fromCenter,
                    Matrix3x2.CreateRotation(-step * Orbit.At(progress, random) * MathF.PI / 180)
                );
        }
    }

    /// <summary>
    /// The visible position of a particle: on its own path, or on the way to the target that attracts it.
    /// </summary>
    private Vector2 PlaceOf(Particle particle)
    {
        if (Target == null || !IsHoming)
        {
            return particle.Place;
        }

        var progress = particle.Progress;
        // Eases in and out: a progress of 0.25 covers about 0.16 of the way, and 1 ends exactly at
        // the target's center. Place keeps moving meanwhile, which bends the path.
        return Vector2.Lerp(particle.Place, Box.ToLocal(Target.CanvasCenter), progress * progress * (3 - 2 * progress));
    }

    /// <summary>The particles' picture, drawn once at the resolution of the screen.</summary>
    private SKImage Sprite(float scale)
    {
        var look = (Picture, Tint, Size, scale);
        if (sprite != null && spriteLook == look)
        {
            return sprite;
        }

        sprite?.Dispose();
        var side = SKRect.Create(-Size / 2, -Size / 2, Size, Size);
        var ink = Pictures.Bounds(Picture, side);
        // The largest extent is used for all sides, so that the picture's origin stays in the
        // middle of the image, where Draw expects it. If the ink fills a Size of 56 at scale 2,
        // reach is 57 and the image is 114 pixels wide.
        var reach =
            (int)MathF.Ceiling(scale * Math.Max(Math.Max(-ink.Left, ink.Right), Math.Max(-ink.Top, ink.Bottom))) + 1;
        using var surface = SKSurface.Create(
            new SKImageInfo(2 * reach, 2 * reach, SKColorType.Bgra8888, SKAlphaType.Premul)
        );
        surface.Canvas.Translate(reach, reach);
        surface.Canvas.Scale(scale);
        Pictures.Draw(surface.Canvas, Picture, side, Tint);
        sprite = surface.Snapshot();
        spriteLook = look;
        return sprite;
    }
}
