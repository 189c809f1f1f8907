namespace Vantor.SettingsData;

/// <summary>A button of the interface, or a picture of the scene that can be clicked.</summary>
public enum Mode2D
{
    UGUI = 0,
    Sprite2D = 1,
}
