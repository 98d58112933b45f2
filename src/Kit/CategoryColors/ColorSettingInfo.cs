namespace Lexora.Configs;

/// <summary>The color of an element of the board.</summary>
public sealed class ColorSettingInfo
{
    [Unused]
    public string name = "";

    public ColorSetting colorSetting;
    public ColorInfo color = new();
}
