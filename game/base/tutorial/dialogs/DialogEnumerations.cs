namespace Vantor.DialogSystem;

/// <summary>The change to a character's portrait in a scene of a conversation: show it, hide it or move it.</summary>
public enum CharacterTransitionType
{
    SHOW = 0,
    HIDE = 1,
    TRANSITION = 2,
}

public enum CharacterPositionType
{
    DOWN_RIGHT = 0,
    DOWN_LEFT = 1,
}

public enum BalloonType
{
    LARGE_LEFT_CHARACTER = 0,
    LARGE_RIGHT_CHARACTER = 1,
    ACTION_LEFT_CHARACTER = 2,
}

public enum BalloonPositionType
{
    LARGE_BOTTOM = 0,
    MEDIUM_TOP = 1,
    MEDIUM_CENTER = 2,
    MEDIUM_BOTTOM = 3,
}

/// <summary>
/// Determines when a line of dialogue ends. DIALOG: when one of the line's triggers fires, for example after a tap. TARGET: when the effects that point at the
/// line's target object have ended.
/// </summary>
public enum TriggerDialogType
{
    DIALOG = 0,
    TARGET = 1,
}

public enum AnimationType
{
    APPEAR = 0,
    OUT_SCREEN = 1,
}
