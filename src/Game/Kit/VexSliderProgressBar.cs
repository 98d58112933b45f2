using Lexora.Engine;
using Lexora.Kit;

namespace Vex.UI;

/// <summary>Shows progress as a filled bar and as "3 / 10".</summary>
public class VexSliderProgressBar : Component
{
    public Slider? ProgressBar { get; init; }
}
