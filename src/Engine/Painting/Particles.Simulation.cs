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
            var place = PlaceOf(particle);
            var reach = 0.75f * Size * Math.Max(1, Scale.At(particle.Progress, particle.RandomFactor));
            ink = Painter.Join(ink, new(place.X - reach, -place.Y - reach, place.X + reach, -place.Y + reach));
        }

        return ink;
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box)
    {
        var matrix = canvas.TotalMatrix;
        var scale = MathF.Sqrt(matrix.ScaleX * matrix.ScaleX + matrix.SkewY * matrix.SkewY);
        if (scale == 0 || aliveParticles.Count == 0)
        {
            return;
        }

        var image = Sprite(scale);
        using var paint = new SKPaint();
        foreach (var particle in aliveParticles)
        {
            var (place, size) = (PlaceOf(particle), Scale.At(particle.Progress, particle.RandomFactor));
            var middle = matrix.MapPoint(place.X, -place.Y);
            paint.Color = SKColors.White.WithAlpha(
                (byte)(255 * Math.Clamp(Opacity.At(particle.Progress, particle.RandomFactor), 0, 1))
            );
            if (size == 1)
            {
                // Whole pixels cost a fifth.
                canvas.ResetMatrix();
                canvas.DrawImage(
                    image,
                    MathF.Round(middle.X - image.Width / 2f),
                    MathF.Round(middle.Y - image.Height / 2f),
                    new SKSamplingOptions(),
                    paint
                );
                continue;
            }

            canvas.SetMatrix(SKMatrix.CreateScaleTranslation(size, size, middle.X, middle.Y));
            canvas.DrawImage(
                image,
                -image.Width / 2f,
                -image.Height / 2f,
                new SKSamplingOptions(SKFilterMode.Linear),
                paint
            );
        }

        canvas.SetMatrix(matrix);
    }

    protected override void OnDestroyed() => sprite?.Dispose();

    private Particle Start(float age = 0)
    {
        var lots = Random.Shared;
        var box = Box.DrawingRect;
        var way = (Direction + (2 * lots.NextSingle() - 1) * Spread) * MathF.PI / 180;
        var particle = new Particle
        {
            Lifetime = Lifetime.At(0, lots.NextSingle()),
            RandomFactor = lots.NextSingle(),
            Place = new(box.Left + lots.NextSingle() * box.Width, -box.Top - lots.NextSingle() * box.Height),
            Speed = Speed.At(0, lots.NextSingle()) * new Vector2(MathF.Sin(way), MathF.Cos(way)),
        };
        Move(particle, age);
        return particle;
    }

    /// <summary>Moves all on and counts those that came to the target and went from it.</summary>
    private (int Arrived, int Left) Move(float step)
    {
        var (arrived, left) = (0, 0);
        foreach (var particle in aliveParticles)
        {
            Move(particle, step);
            particle.IsExpired |= particle.Age >= particle.Lifetime;
            var isThere =
                Target != null
                && ((IsHoming && particle.IsExpired) || Target.Contains(Box.ToCanvas(PlaceOf(particle))));
            if (isThere == particle.HasArrived)
            {
                continue;
            }

            particle.HasArrived = isThere;
            particle.IsExpired |= isThere ? EndsOnArrival : EndsOnExit;
            (arrived, left) = isThere ? (arrived + 1, left) : (arrived, left + 1);
        }

        return (arrived, left);
    }

    private void Move(Particle particle, float step)
    {
        particle.Age += step;
        var (done, lot) = (particle.Progress, particle.RandomFactor);
        particle.Place += step * (particle.Speed + new Vector2(Drift.X.At(done, lot), Drift.Y.At(done, lot)));

        var rect = Box.DrawingRect;
        var middle = new Vector2(rect.MidX, -rect.MidY);
        var away = particle.Place - middle;
        if (away != Vector2.Zero)
        {
            away += step * Radial.At(done, lot) * Vector2.Normalize(away);
            particle.Place =
                middle
                + Vector2.Transform(away, Matrix3x2.CreateRotation(-step * Orbit.At(done, lot) * MathF.PI / 180));
        }
    }

    /// <summary>Where a particle is seen: on its own way, or ever nearer to the target that leads it.</summary>
    private Vector2 PlaceOf(Particle particle)
    {
        if (Target == null || !IsHoming)
        {
            return particle.Place;
        }

        var done = particle.Progress;
        return Vector2.Lerp(particle.Place, Box.ToLocal(Target.CanvasCenter), done * done * (3 - 2 * done));
    }

    /// <summary>The picture drawn once, in the pixels of the screen.</summary>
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
        var reach =
            (int)MathF.Ceiling(scale * Math.Max(Math.Max(-ink.Left, ink.Right), Math.Max(-ink.Top, ink.Bottom))) + 1;
        using var surface = SKSurface.Create(
            new SKImageInfo(2 * reach, 2 * reach, SKColorType.Bgra8888, SKAlphaType.Premul)
        );
        surface.Canvas.Translate(reach, reach);
        surface.Canvas.Scale(scale);
        Pictures.Draw(surface.Canvas, Picture, side, Tint);
        (sprite, spriteLook) = (surface.Snapshot(), look);
        return sprite;
    }
}
