namespace Vantor.SettingsData;

/// <summary>Whether an element, such as a button, belongs to the interface or is a picture in the scene.</summary>
public enum Mode2D
{
    UGUI = 0,
    Sprite2D = 1,
}
