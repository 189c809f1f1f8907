namespace Vantor.UI;

/// <summary>The position of a character's message on the screen.</summary>
public enum CharacterDialogType
{
    NONE = -1,
    TOP = 0,
    LEFT = 1,
    RIGHT = 2,
    MIDDLE = 3,
}
