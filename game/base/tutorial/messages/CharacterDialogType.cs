namespace Vantor.UI;

/// <summary>Where a character's message sits on the screen.</summary>
public enum CharacterDialogType
{
    NONE = -1,
    TOP = 0,
    LEFT = 1,
    RIGHT = 2,
    MIDDLE = 3,
}
