namespace Engine;

/// <summary>A single line of text that the player can edit. Enter, or a tap elsewhere, ends the editing. Escape also restores the old text.</summary>
public sealed class TextField : Control, ISelectable, IKeyReceiver, IDraggable
{
    const double BlinkTime = 0.5, SecondTapTime = 0.4;
    const float CaretRoom = 3;

    string content = "", before = "";

    // the text between the anchor and the caret is selected
    int caret, anchor;
    float hidden;
    double shownSince, lastTap = double.NegativeInfinity;

    /// <summary>The text in the field. Its parent must have a mask, and determines how much of the text is visible.</summary>
    public Text Line { get; set; } = null!;

    /// <summary>A text that is shown while the field is empty.</summary>
    public Text? Hint { get; set; }

    /// <summary>The blinking line where the next letter will appear. It has the same parent as <see cref="Line"/>.</summary>
    public Graphic Caret { get; set; } = null!;

    /// <summary>The background of the selected letters. It has the same parent as <see cref="Line"/> and lies behind it.</summary>
    public Graphic Selection { get; set; } = null!;

    /// <summary>The largest number of letters; 0 for any number.</summary>
    public int MaxLength { get; set; }

    /// <summary>True if Escape keeps the text, as Enter does. Use it on pages where Escape doesn't undo the player's other changes either.</summary>
    public bool EscapeKeepsText { get; set; }

    /// <summary>Called with the text after each change by the player.</summary>
    public CallbackList<string> Changed { get; } = new();

    /// <summary>Called with the text when the player has finished editing.</summary>
    public CallbackList<string> EditEnded { get; } = new();

    public bool IsEditing { get; private set; }

    public string Content
    {
        get => content;
        set
        {
            content = Clean(value);
            caret = anchor = content.Length;
            hidden = 0;
            Show();
        }
    }

    public string SelectedText => content[First..Last];

    int First => Math.Min(anchor, caret);
    int Last => Math.Max(anchor, caret);

    protected internal override void OnCreated()
    {
        Line.Style = Line.Style with { Wraps = false, Shortens = false, ReadsTags = false, MinSize = 0, Align = TextAlign.Left };
        (Line.Rect.AnchorMin, Line.Rect.AnchorMax, Line.Rect.Pivot) = (Vector2.Zero, new(0, 1), new(0, 0.5f));
        foreach (var mark in (Graphic[])[Caret, Selection])
            (mark.Rect.AnchorMin, mark.Rect.AnchorMax, mark.Rect.Pivot) = (new(0, 0.5f), new(0, 0.5f), new(0, 0.5f));
        Line.CatchesTouches = Caret.CatchesTouches = Selection.CatchesTouches = false;
        World.Ui.UpdateLayouts();
        Show();
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        if (IsEditing)
            World.Ui.Input.Selected = null;
    }

    void ISelectable.OnSelected(bool isSelected)
    {
        if (isSelected == IsEditing || (isSelected && !CanBeUsed))
            return;
        IsEditing = isSelected;
        Refresh(force: true);
        if (isSelected)
        {
            before = content;
            (anchor, caret) = (0, content.Length);
            Show();
            return;
        }
        anchor = caret;
        hidden = 0;
        lastTap = double.NegativeInfinity;
        Show();
        EditEnded.Invoke(content);
    }

    void Leave() => World.Ui.Input.Selected = null;

    // --- keys

    void IKeyReceiver.OnKeys(Input input)
    {
        if (!IsEditing)
            return;
        if (input.TypedText.Length > 0)
            Write(input.TypedText.ToString());
        var command = input.IsHeld(Key.Control) || input.IsHeld(Key.Command);
        for (var index = 0; index < input.PressedKeys.Count && IsEditing;)
            if (Press(input.PressedKeys[index], command, input.IsHeld(Key.Shift)))
                input.Consume(input.PressedKeys[index]);
            else
                index++;
    }

    bool Press(Key key, bool isCommand, bool extendsSelection)
    {
        switch (key)
        {
            case Key.Left:
                Go(isCommand ? WordFrom(caret, -1) : !extendsSelection && anchor != caret ? First : Step(caret, -1), extendsSelection);
                return true;
            case Key.Right:
                Go(isCommand ? WordFrom(caret, 1) : !extendsSelection && anchor != caret ? Last : Step(caret, 1), extendsSelection);
                return true;
            case Key.Home or Key.Up:
                Go(0, extendsSelection);
                return true;
            case Key.End or Key.Down:
                Go(content.Length, extendsSelection);
                return true;
            case Key.Backspace or Key.Delete:
                if (anchor == caret)
                    caret = isCommand ? WordFrom(caret, key == Key.Delete ? 1 : -1) : Step(caret, key == Key.Delete ? 1 : -1);
                Write("");
                return true;
            case Key.Escape when !EscapeKeepsText:
                var wasChanged = content != before;
                Content = before;
                if (wasChanged)
                    Changed.Invoke(content);
                Leave();
                return true;
            case Key.Enter or Key.Escape:
                Leave();
                return true;
            case Key.A when isCommand:
                (anchor, caret) = (0, content.Length);
                Show();
                return true;
            case Key.C or Key.X when isCommand:
                if (anchor != caret)
                    World.Clipboard = SelectedText;
                if (key == Key.X)
                    Write("");
                return true;
            case Key.V when isCommand:
                Write(World.Clipboard);
                return true;
            default:
                return false;
        }
    }

    /// <summary>Replaces the selected letters with others.</summary>
    void Write(string letters)
    {
        if (!CanBeUsed)
        {
            anchor = caret;
            return;
        }
        letters = Clean(letters);
        var rest = content.Remove(First, Last - First);
        if (MaxLength > 0 && rest.Length + letters.Length > MaxLength)
            letters = Cut(letters, MaxLength - rest.Length);
        var next = rest.Insert(First, letters);
        caret = anchor = First + letters.Length;
        var isChange = next != content;
        content = next;
        Show();
        if (isChange)
            Changed.Invoke(content);
    }

    string Clean(string? text)
    {
        text ??= "";
        if (text.Any(char.IsControl))
            text = string.Concat(text.ReplaceLineEndings(" ").Where(static letter => !char.IsControl(letter)));
        return MaxLength > 0 ? Cut(text, MaxLength) : text;
    }

    /// <summary>Returns the first letters of a text, but never half of a surrogate pair at the end.</summary>
    static string Cut(string text, int length)
    {
        if (text.Length <= length)
            return text;
        length = Math.Max(0, length);
        return text[..(length > 0 && char.IsHighSurrogate(text[length - 1]) ? length - 1 : length)];
    }

    int Step(int from, int direction)
    {
        var to = Math.Clamp(from + direction, 0, content.Length);
        return to > 0 && to < content.Length && char.IsLowSurrogate(content[to]) ? to + direction : to;
    }

    int WordFrom(int from, int direction)
    {
        var at = from;
        while (Next(at) is { } space && !char.IsLetterOrDigit(space))
            at += direction;
        while (Next(at) is { } letter && char.IsLetterOrDigit(letter))
            at += direction;
        return at;

        char? Next(int index) => direction > 0 ? index < content.Length ? content[index] : null : index > 0 ? content[index - 1] : null;
    }

    void Go(int position, bool extendsSelection)
    {
        caret = position;
        if (!extendsSelection)
            anchor = position;
        Show();
    }

    // --- touches

    protected override void OnPressed(Pointer pointer)
    {
        var isSecondTap = World.Time.UnscaledNow - lastTap < SecondTapTime;
        lastTap = World.Time.UnscaledNow;
        var at = IndexAt(pointer.Position);
        if (isSecondTap)
            (anchor, caret) = (WordFrom(Math.Min(at + 1, content.Length), -1), WordFrom(Math.Max(at - 1, 0), 1));
        else
            anchor = caret = at;
        Show();
    }

    bool IDraggable.OnDragBegin(Pointer pointer)
    {
        var movement = Vector2.Abs(pointer.Position - pointer.Start);
        return IsEditing && movement.X >= movement.Y;
    }

    void IDraggable.OnDrag(Pointer pointer) => Go(IndexAt(pointer.Position), extendsSelection: true);

    void IDraggable.OnDragEnd(Pointer pointer) { }

    int IndexAt(Vector2 position)
    {
        var x = Vector3.Transform(new Vector3(position, 0), Line.Object.WorldToLocal).X;
        var at = 0;
        for (var reached = 0f; at < content.Length;)
        {
            var next = Step(at, 1);
            var width = WidthOf(content.AsSpan(at, next - at));
            if (reached + width / 2 > x)
                break;
            (reached, at) = (reached + width, next);
        }
        return at;
    }

    // --- appearance

    float WidthOf(ReadOnlySpan<char> letters)
    {
        var font = Fonts.Get(Line.Style.Weight);
        var width = 0f;
        foreach (var rune in letters.EnumerateRunes())
            width += font.Advance(rune.Value);
        return width * Line.Style.Size;
    }

    /// <summary>Updates the text, the caret and the selection. A long text is moved so that the caret is visible.</summary>
    void Show()
    {
        if (Line?.Object is null)
            return;
        var view = Line.Object.Parent!.Rect!.Width;
        var (width, at) = (WidthOf(content), WidthOf(content.AsSpan(0, caret)));
        if (IsEditing)
            hidden = Math.Clamp(hidden, MathF.Max(0, at + CaretRoom - view), at);
        hidden = MathF.Min(hidden, MathF.Max(0, width + CaretRoom - view));
        Line.Content = content;
        Line.Rect.SizeDelta = new(MathF.Max(view, width + CaretRoom), 0);
        Line.Rect.AnchoredPosition = new(-hidden, 0);
        Hint?.Tint = Hint.Tint.WithAlpha(content.Length == 0 ? 1 : 0);
        var from = WidthOf(content.AsSpan(0, First));
        var height = Line.Style.Size * 1.3f;
        (Caret.Rect.SizeDelta, Caret.Rect.AnchoredPosition) = (new(2, height), new(at - hidden, 0));
        (Selection.Rect.SizeDelta, Selection.Rect.AnchoredPosition) = (new(WidthOf(SelectedText), height), new(from - hidden, 0));
        Selection.Tint = Selection.Tint.WithAlpha(IsEditing && First != Last ? 1 : 0);
        shownSince = World.Time.UnscaledNow;
        Blink();
    }

    protected internal override void OnStep()
    {
        if (IsEditing)
            Blink();
    }

    void Blink()
    {
        var isSeen = IsEditing && (World.Time.UnscaledNow - shownSince) % (2 * BlinkTime) < BlinkTime;
        Caret.Tint = Caret.Tint.WithAlpha(isSeen ? 1 : 0);
    }
}
