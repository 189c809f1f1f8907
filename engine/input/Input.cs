namespace Engine;

/// <summary>The player's input in the current step: pointer, touches and keys. The press and the release
/// of a tap never fall into the same step, so that no tap is missed.</summary>
public sealed class Input
{
    const int LeftButton = 0, RightButton = 1;

    // pixels between the two simulated fingers while the right mouse button is held
    const float SimulatedFingerDistance = 120;

    readonly Queue<InputEvent> queuedEvents = [];
    readonly List<Touch> touches = [];
    readonly List<Key> pressedKeys = [], newlyPressedKeys = [];
    readonly HashSet<Key> heldKeys = [];
    readonly StringBuilder typedText = new();

    /// <summary>True while the right mouse button is held. It simulates two fingers, for gestures that need two.</summary>
    bool hasSimulatedFingers;

    /// <summary>What the current game step has processed so far. Some events then have to wait for the next step.</summary>
    bool hasProcessedPressOrRelease, hasProcessedEditingKey;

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

    /// <summary>Processes the events that belong to a new game step. The others stay in the queue for the next one.</summary>
    void ProcessEvents()
    {
        WheelNotches = 0;
        pressedKeys.Clear();
        newlyPressedKeys.Clear();
        typedText.Clear();
        hasProcessedPressOrRelease = false;
        hasProcessedEditingKey = false;
        ContinueTouches();

        while (queuedEvents.TryPeek(out var next) && !MustWaitForNextStep(next))
        {
            hasProcessedPressOrRelease |= next.Kind is InputKind.PointerDown or InputKind.PointerUp;
            hasProcessedEditingKey |= IsEditingKey(next);
            queuedEvents.Dequeue();
            ProcessEvent(next);
        }
    }

    bool MustWaitForNextStep(in InputEvent next)
    {
        // If a tap began and ended in the same game step, the game would miss it, so each step processes only one press or release. Pointer movements that
        // follow also wait, so that the tap keeps its position.
        if (hasProcessedPressOrRelease && next.Kind is InputKind.PointerDown or InputKind.PointerUp or InputKind.PointerMove)
            return true;

        // A game step processes either typed text or editing keys such as Backspace. If it processed both, their order would be lost.
        if (hasProcessedEditingKey && next.Kind == InputKind.Text)
            return true;
        if (typedText.Length > 0 && IsEditingKey(next))
            return true;

        // a pressed key stays held at least until the end of the game step, so that quick shortcuts such as Ctrl+C work
        return next.Kind == InputKind.KeyUp && pressedKeys.Count > 0;
    }

    /// <summary>Returns true if a key is pressed that types no character, such as Backspace, or that belongs to a shortcut, such as Ctrl+V.</summary>
    bool IsEditingKey(in InputEvent input)
    {
        if (input.Kind is not (InputKind.KeyDown or InputKind.KeyRepeat))
            return false;

        // of the keys from Escape to PageDown in the enumeration, only Space types a character
        var typesNoCharacter = input.Key is >= Key.Escape and <= Key.PageDown and not Key.Space;
        var isShortcut = IsHeld(Key.Control) || IsHeld(Key.Command);
        return typesNoCharacter || isShortcut;
    }

    /// <summary>Removes the touches that ended in the previous game step. The others count as not moved until a new event moves them.</summary>
    void ContinueTouches()
    {
        for (var index = touches.Count - 1; index >= 0; index--)
        {
            var touch = touches[index];
            if (HasEnded(touch))
            {
                touches.RemoveAt(index);
                continue;
            }

            touches[index] = touch with
            {
                State = TouchState.Stationary,
                Delta = Vector2.Zero,
                HeldSeconds = touch.HeldSeconds + GameTime.StepSeconds,
            };
        }
    }

    static bool HasEnded(in Touch touch) => touch.State is TouchState.Ended or TouchState.Cancelled;

    void ProcessEvent(in InputEvent input)
    {
        switch (input.Kind)
        {
            case InputKind.PointerMove:
                MoveTouches(input);
                break;
            case InputKind.PointerDown when input.Button == LeftButton && !hasSimulatedFingers:
                PointerPosition = input.Position;
                BeginTouch(input.Finger);
                break;
            case InputKind.PointerUp when input.Button == LeftButton && !hasSimulatedFingers:
                MoveTouches(input);
                EndTouches(input);
                break;
            case InputKind.PointerCancel:
                // removes the touches instead of marking them as cancelled, because the game would take a short cancelled touch for a tap
                touches.Clear();
                break;
            case InputKind.PointerDown when input.Button == RightButton && touches.Count == 0:
                // simulates two fingers, one on each side of the pointer
                hasSimulatedFingers = true;
                PointerPosition = input.Position;
                BeginTouch(finger: 0);
                BeginTouch(finger: 1);
                break;
            case InputKind.PointerUp when input.Button == RightButton && hasSimulatedFingers:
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

    void BeginTouch(int finger)
    {
        var position = PointerPosition + GetOffsetFromPointer(finger);
        touches.Add(new Touch(finger, position, Delta: Vector2.Zero, HeldSeconds: 0, TouchState.Began));
    }

    /// <summary>Returns whether an event of the mouse or of a finger belongs to a touch. Both simulated fingers belong to the mouse.</summary>
    bool BelongsTo(in Touch touch, in InputEvent input) => hasSimulatedFingers || touch.Finger == input.Finger;

    void EndTouches(in InputEvent input)
    {
        for (var index = 0; index < touches.Count; index++)
            if (BelongsTo(touches[index], input))
                touches[index] = touches[index] with { State = TouchState.Ended };
    }

    /// <summary>Moves the pointer, and the finger or the simulated fingers that an event belongs to.</summary>
    void MoveTouches(in InputEvent input)
    {
        PointerPosition = input.Position;
        for (var index = 0; index < touches.Count; index++)
        {
            var touch = touches[index];
            if (!BelongsTo(touch, input) || HasEnded(touch))
                continue;

            // a simulated finger stays beside the pointer
            var newPosition = PointerPosition + GetOffsetFromPointer(touch.Finger);
            if (newPosition == touch.Position)
                continue;

            // a finger may touch the screen and move in the same game step, which still counts as the beginning of the touch
            var newState = touch.State == TouchState.Began ? TouchState.Began : TouchState.Moved;
            touches[index] = touch with
            {
                Position = newPosition,
                Delta = touch.Delta + newPosition - touch.Position,
                State = newState,
            };
        }
    }

    /// <summary>Returns how far a finger is from the pointer. Only the two simulated fingers differ from it: one is to its left, the other to its
    /// right.</summary>
    Vector2 GetOffsetFromPointer(int finger)
    {
        if (!hasSimulatedFingers)
            return Vector2.Zero;

        var isLeftFinger = finger == 0;
        return new Vector2(isLeftFinger ? -SimulatedFingerDistance / 2 : SimulatedFingerDistance / 2, 0);
    }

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
