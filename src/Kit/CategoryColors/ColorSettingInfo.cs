namespace Lexora.Configs;

/// <summary>A colour that the board knows by its use.</summary>
public sealed class ColorSettingInfo
{
    [Unused]
    public string name = "";

    public ColorSetting colorSetting;
    public ColorInfo color = new();
}
