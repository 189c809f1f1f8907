namespace Engine;

/// <summary>The player's input in the current step: pointer, touches and keys. A press and its release
/// never fall into the same step, so that no tap is missed.</summary>
public sealed class Input
{
    // pixels between the two simulated fingers while the right mouse button is held
    const float Spread = 120;

    readonly Queue<InputEvent> waiting = [];
    readonly List<Touch> touches = [];
    readonly List<Key> pressed = [], down = [];
    readonly HashSet<Key> held = [];
    readonly StringBuilder typed = new();
    bool isTurning;

    internal Input(World world) => world.StepBegins += Read;

    /// <summary>The fingers on the screen, and those that were lifted in this step. A held mouse button counts as a finger.</summary>
    public IReadOnlyList<Touch> Touches => touches;

    public Vector2 PointerPosition { get; private set; }

    /// <summary>Notches that the mouse wheel has turned in this step; positive is away from the player.</summary>
    public float WheelNotches { get; private set; }

    /// <summary>The characters that were typed in this step.</summary>
    public StringBuilder TypedText => typed;

    /// <summary>Keys that went down in this step, including repetitions of held keys.</summary>
    public IReadOnlyList<Key> PressedKeys => pressed;

    /// <summary>True in the step in which Escape was pressed, the key for going back.</summary>
    public bool BackPressed => WasPressed(Key.Escape);

    /// <summary>Returns true in the step in which a key went down. Repetitions of a held key don't count.</summary>
    public bool WasPressed(Key key) => down.Contains(key);

    public bool IsHeld(Key key) => held.Contains(key);

    /// <summary>Removes a key press from this step, so that code that runs later doesn't react to it too.</summary>
    public void Consume(Key key)
    {
        pressed.Remove(key);
        down.Remove(key);
    }

    /// <summary>Queues an event from the window or from a test. The next steps process it.</summary>
    public void Add(in InputEvent input) => waiting.Enqueue(input);

    void Read()
    {
        WheelNotches = 0;
        pressed.Clear();
        down.Clear();
        typed.Clear();
        Age();
        var (hasChanged, hasEdited) = (false, false);
        while (waiting.TryPeek(out var next))
        {
            // A step takes at most one press or release, so that no tap is missed. Later movements wait for the next step, so that the tap keeps its
            // position.
            var isChange = next.Kind is InputKind.PointerDown or InputKind.PointerUp;
            if (hasChanged && (isChange || next.Kind == InputKind.PointerMove))
                break;
            // A step takes either typed text or editing keys such as Backspace. If it took both, their order would be lost.
            if (next.Kind == InputKind.Text ? hasEdited : typed.Length > 0 && IsEdit(next))
                break;
            hasEdited |= IsEdit(next);
            hasChanged |= isChange;
            Take(waiting.Dequeue());
        }
    }

    bool IsEdit(in InputEvent input) => input.Kind is InputKind.KeyDown or InputKind.KeyRepeat
        && (input.Key is >= Key.Escape and <= Key.PageDown and not Key.Space || IsHeld(Key.Control) || IsHeld(Key.Command));

    void Age()
    {
        for (var index = touches.Count - 1; index >= 0; index--)
        {
            var touch = touches[index];
            if (touch.State is TouchState.Ended or TouchState.Cancelled)
                touches.RemoveAt(index);
            else
                touches[index] = touch with { State = TouchState.Stationary, Delta = Vector2.Zero, Seconds = touch.Seconds + GameTime.StepLength };
        }
    }

    void Take(in InputEvent input)
    {
        switch (input.Kind)
        {
            case InputKind.PointerMove:
                Move(input.Position);
                break;
            case InputKind.PointerDown when input.Button == 0 && !isTurning:
                PointerPosition = input.Position;
                touches.Add(new Touch(0, PointerPosition, Vector2.Zero, 0, TouchState.Began));
                break;
            case InputKind.PointerUp when input.Button == 0 && !isTurning:
                Move(input.Position);
                Lift();
                break;
            case InputKind.PointerDown when input.Button == 1 && touches.Count == 0:
                (isTurning, PointerPosition) = (true, input.Position);
                for (var finger = 0; finger < 2; finger++)
                    touches.Add(new Touch(finger, PlaceOf(finger), Vector2.Zero, 0, TouchState.Began));
                break;
            case InputKind.PointerUp when input.Button == 1 && isTurning:
                isTurning = false;
                Lift();
                break;
            case InputKind.Scroll:
                WheelNotches += input.Scroll.Y;
                break;
            case InputKind.KeyDown:
                held.Add(input.Key);
                pressed.Add(input.Key);
                down.Add(input.Key);
                break;
            case InputKind.KeyRepeat:
                pressed.Add(input.Key);
                break;
            case InputKind.KeyUp:
                held.Remove(input.Key);
                break;
            case InputKind.Text:
                if (Rune.TryCreate(input.Text, out var rune) && !Rune.IsControl(rune))
                    typed.Append(rune.ToString());
                break;
        }
    }

    void Lift()
    {
        for (var index = 0; index < touches.Count; index++)
            touches[index] = touches[index] with { State = TouchState.Ended };
    }

    void Move(Vector2 position)
    {
        PointerPosition = position;
        for (var index = 0; index < touches.Count; index++)
        {
            var touch = touches[index];
            var fingerPosition = PlaceOf(touch.Finger);
            if (touch.Position == fingerPosition || touch.State is TouchState.Ended or TouchState.Cancelled)
                continue;
            touches[index] = touch with
            {
                Position = fingerPosition,
                Delta = touch.Delta + fingerPosition - touch.Position,
                State = touch.State == TouchState.Began ? TouchState.Began : TouchState.Moved,
            };
        }
    }

    /// <summary>Returns the position of a finger. While the right mouse button is held, two simulated fingers move side by side with the pointer
    /// between them.</summary>
    Vector2 PlaceOf(int finger) => isTurning ? PointerPosition + new Vector2(finger == 0 ? -Spread : Spread, 0) / 2 : PointerPosition;

    /// <summary>Cancels all touches and releases all keys, because the window has lost the focus.</summary>
    public void Cancel()
    {
        waiting.Clear();
        held.Clear();
        isTurning = false;
        for (var index = 0; index < touches.Count; index++)
            touches[index] = touches[index] with { State = TouchState.Cancelled };
    }
}
