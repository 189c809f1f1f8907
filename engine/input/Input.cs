namespace Engine;

/// <summary>The player's input in the current step: pointer, touches and keys. The press and the release
/// of a tap never fall into the same step, so that no tap is missed.</summary>
public sealed class Input
{
    // pixels between the two simulated fingers while the right mouse button is held
    const float SimulatedFingerDistance = 120;

    readonly Queue<InputEvent> queuedEvents = [];
    readonly List<Touch> touches = [];
    readonly List<Key> pressedKeys = [], newlyPressedKeys = [];
    readonly HashSet<Key> heldKeys = [];
    readonly StringBuilder typedText = new();
    bool hasSimulatedFingers;

    internal Input(World world) => world.StepBegins += ProcessEvents;

    /// <summary>The fingers on the screen, and those that were lifted in this game step. A held mouse button counts as a finger.</summary>
    public IReadOnlyList<Touch> Touches => touches;

    public Vector2 PointerPosition { get; private set; }

    /// <summary>Notches that the mouse wheel has turned in this game step; positive is away from the player.</summary>
    public float WheelNotches { get; private set; }

    /// <summary>The characters that were typed in this game step.</summary>
    public StringBuilder TypedText => typedText;

    /// <summary>Keys that went down in this game step, including repetitions of held keys.</summary>
    public IReadOnlyList<Key> PressedKeys => pressedKeys;

    /// <summary>True in the game step in which Escape was pressed, the key for going back.</summary>
    public bool WasBackPressed => WasPressed(Key.Escape);

    /// <summary>Returns true in the game step in which a key went down. Repetitions of a held key don't count.</summary>
    public bool WasPressed(Key key) => newlyPressedKeys.Contains(key);

    public bool IsHeld(Key key) => heldKeys.Contains(key);

    /// <summary>Removes a key press, so that code that runs later in the same game step doesn't react to it too.</summary>
    public void Consume(Key key)
    {
        pressedKeys.Remove(key);
        newlyPressedKeys.Remove(key);
    }

    /// <summary>Queues an event from the window or from a test. One of the next game steps processes it.</summary>
    public void AddEvent(in InputEvent input) => queuedEvents.Enqueue(input);

    void ProcessEvents()
    {
        WheelNotches = 0;
        pressedKeys.Clear();
        newlyPressedKeys.Clear();
        typedText.Clear();
        AgeTouches();
        var hasChanged = false;
        var hasEdited = false;
        while (queuedEvents.TryPeek(out var next))
        {
            // If a tap began and ended in the same game step, the game would miss it, so each step processes only one press or release. Pointer movements that
            // follow also wait for the next step, so that the tap keeps its position.
            var isChange = next.Kind is InputKind.PointerDown or InputKind.PointerUp;
            if (hasChanged && (isChange || next.Kind == InputKind.PointerMove))
                break;

            // A game step processes either typed text or editing keys such as Backspace. If it processed both, their order would be lost.
            if (next.Kind == InputKind.Text ? hasEdited : typedText.Length > 0 && IsEditingKey(next))
                break;

            // a pressed key stays held at least until the end of the game step, so that quick shortcuts such as Ctrl+C work
            if (next.Kind == InputKind.KeyUp && pressedKeys.Count > 0)
                break;
            hasEdited |= IsEditingKey(next);
            hasChanged |= isChange;
            ProcessEvent(queuedEvents.Dequeue());
        }
    }

    bool IsEditingKey(in InputEvent input) => input.Kind is InputKind.KeyDown or InputKind.KeyRepeat
        && (input.Key is >= Key.Escape and <= Key.PageDown and not Key.Space || IsHeld(Key.Control) || IsHeld(Key.Command));

    void AgeTouches()
    {
        for (var index = touches.Count - 1; index >= 0; index--)
        {
            var touch = touches[index];
            if (touch.State is TouchState.Ended or TouchState.Cancelled)
                touches.RemoveAt(index);
            else
                touches[index] = touch with { State = TouchState.Stationary, Delta = Vector2.Zero, HeldSeconds = touch.HeldSeconds + GameTime.StepSeconds };
        }
    }

    void ProcessEvent(in InputEvent input)
    {
        switch (input.Kind)
        {
            case InputKind.PointerMove:
                MoveTouches(input);
                break;
            case InputKind.PointerDown when input.Button == 0 && !hasSimulatedFingers:
                PointerPosition = input.Position;
                touches.Add(new Touch(input.Finger, PointerPosition, Vector2.Zero, 0, TouchState.Began));
                break;
            case InputKind.PointerUp when input.Button == 0 && !hasSimulatedFingers:
                MoveTouches(input);
                EndTouches(input);
                break;
            case InputKind.PointerCancel:
                // removes the touches instead of marking them as cancelled, because the game would take a short cancelled touch for a tap
                touches.Clear();
                break;
            case InputKind.PointerDown when input.Button == 1 && touches.Count == 0:
                hasSimulatedFingers = true;
                PointerPosition = input.Position;
                for (var finger = 0; finger < 2; finger++)
                    touches.Add(new Touch(finger, GetFingerPosition(finger), Vector2.Zero, 0, TouchState.Began));
                break;
            case InputKind.PointerUp when input.Button == 1 && hasSimulatedFingers:
                EndTouches(input);
                hasSimulatedFingers = false;
                break;
            case InputKind.Scroll:
                WheelNotches += input.ScrollNotches.Y;
                break;
            case InputKind.KeyDown:
                heldKeys.Add(input.Key);
                pressedKeys.Add(input.Key);
                newlyPressedKeys.Add(input.Key);
                break;
            case InputKind.KeyRepeat:
                pressedKeys.Add(input.Key);
                break;
            case InputKind.KeyUp:
                heldKeys.Remove(input.Key);
                break;
            case InputKind.Text:
                if (Rune.TryCreate(input.Character, out var rune) && !Rune.IsControl(rune))
                    typedText.Append(rune.ToString());
                break;
        }
    }

    /// <summary>Returns whether an event of the mouse or of a finger belongs to a touch. Both simulated fingers belong to the mouse.</summary>
    bool BelongsTo(in Touch touch, in InputEvent input) => hasSimulatedFingers || touch.Finger == input.Finger;

    void EndTouches(in InputEvent input)
    {
        for (var index = 0; index < touches.Count; index++)
            if (BelongsTo(touches[index], input))
                touches[index] = touches[index] with { State = TouchState.Ended };
    }

    void MoveTouches(in InputEvent input)
    {
        PointerPosition = input.Position;
        for (var index = 0; index < touches.Count; index++)
        {
            var touch = touches[index];
            var fingerPosition = GetFingerPosition(touch.Finger);
            if (!BelongsTo(touch, input) || touch.Position == fingerPosition || touch.State is TouchState.Ended or TouchState.Cancelled)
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
    Vector2 GetFingerPosition(int finger) =>
        hasSimulatedFingers ? PointerPosition + new Vector2(finger == 0 ? -SimulatedFingerDistance : SimulatedFingerDistance, 0) / 2 : PointerPosition;

    /// <summary>Cancels all touches and releases all keys, because the window has lost the focus.</summary>
    public void CancelTouchesAndKeys()
    {
        queuedEvents.Clear();
        heldKeys.Clear();
        hasSimulatedFingers = false;
        for (var index = 0; index < touches.Count; index++)
            touches[index] = touches[index] with { State = TouchState.Cancelled };
    }
}
