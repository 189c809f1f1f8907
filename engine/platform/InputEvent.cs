namespace Engine.Platform;

/// <summary>One event of the mouse, of a finger on the screen, or of the keyboard.</summary>
/// <param name="Position">Where the mouse pointer or the finger was, in pixels from the lower left corner. Not set for keys and typed characters.</param>
/// <param name="Button">0 left, 1 right, 2 middle.</param>
/// <param name="ScrollNotches">Notches that the wheel has turned; positive y is away from the player.</param>
/// <param name="Character">The typed character as a Unicode code point, if the kind is <see cref="InputKind.Text"/>.</param>
/// <param name="Finger">The number of the finger on the screen; 0 for the mouse.</param>
public readonly record struct InputEvent(
    InputKind Kind, Vector2 Position, int Button = 0, Vector2 ScrollNotches = default, Key Key = Key.None, int Character = 0, int Finger = 0);

public enum InputKind
{
    PointerMove,
    PointerDown,
    PointerUp,

    /// <summary>The system has taken over all fingers, for example for a gesture of its own. The game drops their touches.</summary>
    PointerCancel,
    Scroll,
    KeyDown,

    /// <summary>Sent again and again while a key is held.</summary>
    KeyRepeat,
    KeyUp,
    Text,
}

public enum Key
{
    None,
    Escape, Enter, Tab, Space, Backspace, Delete, Insert,
    Left, Right, Up, Down, Home, End, PageUp, PageDown,
    Shift, Control, Alt, Command,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    D0, D1, D2, D3, D4, D5, D6, D7, D8, D9,
}
