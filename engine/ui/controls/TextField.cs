namespace Engine;

/// <summary>A single line of text that the player can edit. Enter, or a tap elsewhere, ends the editing. Escape also restores the old text.</summary>
public sealed class TextField : Control, ISelectable, IKeyReceiver, IDraggable
{
    const double BlinkSeconds = 0.5, DoubleTapSeconds = 0.4;
    const float CaretSpace = 3;

    string content = "", contentBefore = "";

    // the text between the anchor and the caret is selected
    int caretIndex, anchorIndex;
    float hiddenWidth;
    double caretShownSince, lastTap = double.NegativeInfinity;

    /// <summary>The graphic that shows the text. Its parent determines how much of the text is visible, and must have a <see cref="ClipMask"/> to cut off the
    /// rest.</summary>
    public Text ContentGraphic { get; set; } = null!;

    /// <summary>A text that is shown while the field is empty.</summary>
    public Text? HintGraphic { get; set; }

    /// <summary>The blinking line where the next letter will appear. It has the same parent as <see cref="ContentGraphic"/>.</summary>
    public Graphic CaretGraphic { get; set; } = null!;

    /// <summary>The background of the selected letters. It has the same parent as <see cref="ContentGraphic"/> and lies behind it.</summary>
    public Graphic SelectionGraphic { get; set; } = null!;

    /// <summary>The largest number of letters; 0 for any number.</summary>
    public int MaxLength { get; set; }

    /// <summary>True if Escape keeps the changed text, as Enter does, instead of restoring the old one. Use it on pages that also keep all other changes when
    /// the player leaves them with Escape.</summary>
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
            content = RemoveControlLetters(value);
            caretIndex = anchorIndex = content.Length;
            hiddenWidth = 0;
            UpdateGraphics();
        }
    }

    public string SelectedText => content[SelectionStart..SelectionEnd];

    int SelectionStart => Math.Min(anchorIndex, caretIndex);
    int SelectionEnd => Math.Max(anchorIndex, caretIndex);

    protected internal override void OnCreated()
    {
        ContentGraphic.Style = ContentGraphic.Style with { Wraps = false, Shortens = false, ReadsTags = false, MinFontSize = 0, Align = TextAlign.Left };
        ContentGraphic.Rect.AnchorMin = Vector2.Zero;
        ContentGraphic.Rect.AnchorMax = new(0, 1);
        ContentGraphic.Rect.Pivot = new(0, 0.5f);
        foreach (var mark in (Graphic[])[CaretGraphic, SelectionGraphic])
        {
            mark.Rect.AnchorMin = new(0, 0.5f);
            mark.Rect.AnchorMax = new(0, 0.5f);
            mark.Rect.Pivot = new(0, 0.5f);
        }

        ContentGraphic.CatchesTouches = CaretGraphic.CatchesTouches = SelectionGraphic.CatchesTouches = false;
        World.Ui.UpdateLayouts();
        UpdateGraphics();
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        if (IsEditing)
            World.Ui.Input.SelectedObject = null;
    }

    void ISelectable.OnSelected(bool isSelected)
    {
        if (isSelected == IsEditing || (isSelected && !IsInteractableInHierarchy))
            return;

        IsEditing = isSelected;
        World.Window?.ReceivesText = isSelected;
        UpdateState(force: true);
        if (isSelected)
        {
            contentBefore = content;
            anchorIndex = 0;
            caretIndex = content.Length;
            UpdateGraphics();
            return;
        }

        anchorIndex = caretIndex;
        hiddenWidth = 0;
        lastTap = double.NegativeInfinity;
        UpdateGraphics();
        EditEnded.Invoke(content);
    }

    void EndEditing() => World.Ui.Input.SelectedObject = null;

    // --- keys

    void IKeyReceiver.OnKeys(Input input)
    {
        if (!IsEditing)
            return;

        if (input.TypedText.Length > 0)
            ReplaceSelection(input.TypedText.ToString());
        var command = input.IsHeld(Key.Control) || input.IsHeld(Key.Command);
        for (var index = 0; index < input.PressedKeys.Count && IsEditing;)
            if (HandleKey(input.PressedKeys[index], command, input.IsHeld(Key.Shift)))
                input.Consume(input.PressedKeys[index]);
            else
                index++;
    }

    bool HandleKey(Key key, bool isCommand, bool extendsSelection)
    {
        switch (key)
        {
            case Key.Left:
                MoveCaret(isCommand ? FindWordEnd(caretIndex, -1) : !extendsSelection && anchorIndex != caretIndex ? SelectionStart
                    : SkipLetter(caretIndex, -1), extendsSelection);
                return true;
            case Key.Right:
                MoveCaret(isCommand ? FindWordEnd(caretIndex, 1) : !extendsSelection && anchorIndex != caretIndex ? SelectionEnd : SkipLetter(caretIndex, 1),
                    extendsSelection);
                return true;
            case Key.Home or Key.Up:
                MoveCaret(0, extendsSelection);
                return true;
            case Key.End or Key.Down:
                MoveCaret(content.Length, extendsSelection);
                return true;
            case Key.Backspace or Key.Delete:
                if (anchorIndex == caretIndex)
                    caretIndex = isCommand ? FindWordEnd(caretIndex, key == Key.Delete ? 1 : -1) : SkipLetter(caretIndex, key == Key.Delete ? 1 : -1);
                ReplaceSelection("");
                return true;
            case Key.Escape when !EscapeKeepsText:
                var wasChanged = content != contentBefore;
                Content = contentBefore;
                if (wasChanged)
                    Changed.Invoke(content);
                EndEditing();
                return true;
            case Key.Enter or Key.Escape:
                EndEditing();
                return true;
            case Key.A when isCommand:
                anchorIndex = 0;
                caretIndex = content.Length;
                UpdateGraphics();
                return true;
            case Key.C or Key.X when isCommand:
                if (anchorIndex != caretIndex)
                    World.Clipboard = SelectedText;
                if (key == Key.X)
                    ReplaceSelection("");
                return true;
            case Key.V when isCommand:
                ReplaceSelection(World.Clipboard);
                return true;
            default:
                return false;
        }
    }

    /// <summary>Replaces the selected letters with others.</summary>
    void ReplaceSelection(string letters)
    {
        if (!IsInteractableInHierarchy)
        {
            anchorIndex = caretIndex;
            return;
        }

        letters = RemoveControlLetters(letters);
        var rest = content.Remove(SelectionStart, SelectionEnd - SelectionStart);
        if (MaxLength > 0 && rest.Length + letters.Length > MaxLength)
            letters = Truncate(letters, MaxLength - rest.Length);
        var next = rest.Insert(SelectionStart, letters);
        caretIndex = anchorIndex = SelectionStart + letters.Length;
        var isChange = next != content;
        content = next;
        UpdateGraphics();
        if (isChange)
            Changed.Invoke(content);
    }

    string RemoveControlLetters(string? text)
    {
        text ??= "";
        if (text.Any(char.IsControl))
            text = string.Concat(text.ReplaceLineEndings(" ").Where(static letter => !char.IsControl(letter)));
        return MaxLength > 0 ? Truncate(text, MaxLength) : text;
    }

    /// <summary>Returns the first letters of a text, but never half of a surrogate pair at the end.</summary>
    static string Truncate(string text, int length)
    {
        if (text.Length <= length)
            return text;
        length = Math.Max(0, length);
        return text[..(length > 0 && char.IsHighSurrogate(text[length - 1]) ? length - 1 : length)];
    }

    int SkipLetter(int from, int direction)
    {
        var to = Math.Clamp(from + direction, 0, content.Length);
        return to > 0 && to < content.Length && char.IsLowSurrogate(content[to]) ? to + direction : to;
    }

    int FindWordEnd(int from, int direction)
    {
        var at = from;
        while (Next(at) is { } space && !char.IsLetterOrDigit(space))
            at += direction;
        while (Next(at) is { } letter && char.IsLetterOrDigit(letter))
            at += direction;
        return at;

        char? Next(int index) => direction > 0 ? index < content.Length ? content[index] : null : index > 0 ? content[index - 1] : null;
    }

    void MoveCaret(int position, bool extendsSelection)
    {
        caretIndex = position;
        if (!extendsSelection)
            anchorIndex = position;
        UpdateGraphics();
    }

    // --- touches

    protected override void HandlePress(Pointer pointer)
    {
        var isSecondTap = World.Time.UnscaledSeconds - lastTap < DoubleTapSeconds;
        lastTap = World.Time.UnscaledSeconds;
        var at = GetIndexAt(pointer.Position);
        if (isSecondTap)
            (anchorIndex, caretIndex) = (FindWordEnd(Math.Min(at + 1, content.Length), -1), FindWordEnd(Math.Max(at - 1, 0), 1));
        else
            anchorIndex = caretIndex = at;
        UpdateGraphics();
    }

    bool IDraggable.OnDragBegin(Pointer pointer)
    {
        var movement = Vector2.Abs(pointer.Position - pointer.StartPosition);
        return IsEditing && movement.X >= movement.Y;
    }

    void IDraggable.OnDrag(Pointer pointer) => MoveCaret(GetIndexAt(pointer.Position), extendsSelection: true);

    void IDraggable.OnDragEnd(Pointer pointer) { }

    int GetIndexAt(Vector2 position)
    {
        var x = Vector3.Transform(new Vector3(position, 0), ContentGraphic.Object.WorldToLocal).X;
        var at = 0;
        for (var reached = 0f; at < content.Length;)
        {
            var next = SkipLetter(at, 1);
            var width = MeasureWidth(content.AsSpan(at, next - at));
            if (reached + width / 2 > x)
                break;
            reached = reached + width;
            at = next;
        }

        return at;
    }

    // --- appearance

    float MeasureWidth(ReadOnlySpan<char> letters)
    {
        var font = Fonts.GetFont(ContentGraphic.Style.Weight);
        var width = 0f;
        foreach (var rune in letters.EnumerateRunes())
            width += font.GetLetterWidthPerFontSize(rune.Value);
        return width * ContentGraphic.Style.FontSize;
    }

    /// <summary>Updates the text, the caret and the selection. A long text is moved so that the caret is visible.</summary>
    void UpdateGraphics()
    {
        if (ContentGraphic?.Object is null)
            return;

        var view = ContentGraphic.Object.Parent!.Rect!.Width;
        var width = MeasureWidth(content);
        var at = MeasureWidth(content.AsSpan(0, caretIndex));
        if (IsEditing)
            hiddenWidth = Math.Clamp(hiddenWidth, MathF.Max(0, at + CaretSpace - view), at);
        hiddenWidth = MathF.Min(hiddenWidth, MathF.Max(0, width + CaretSpace - view));
        ContentGraphic.Content = content;
        ContentGraphic.Rect.SizeDelta = new(MathF.Max(view, width + CaretSpace), 0);
        ContentGraphic.Rect.AnchoredPosition = new(-hiddenWidth, 0);
        HintGraphic?.Tint = HintGraphic.Tint.WithAlpha(content.Length == 0 ? 1 : 0);
        var from = MeasureWidth(content.AsSpan(0, SelectionStart));
        var height = ContentGraphic.Style.FontSize * 1.3f;
        CaretGraphic.Rect.SizeDelta = new(2, height);
        CaretGraphic.Rect.AnchoredPosition = new(at - hiddenWidth, 0);
        SelectionGraphic.Rect.SizeDelta = new(MeasureWidth(SelectedText), height);
        SelectionGraphic.Rect.AnchoredPosition = new(from - hiddenWidth, 0);
        SelectionGraphic.Tint = SelectionGraphic.Tint.WithAlpha(IsEditing && SelectionStart != SelectionEnd ? 1 : 0);
        caretShownSince = World.Time.UnscaledSeconds;
        BlinkCaret();
    }

    protected internal override void OnStep()
    {
        if (IsEditing)
            BlinkCaret();
    }

    void BlinkCaret()
    {
        var isSeen = IsEditing && (World.Time.UnscaledSeconds - caretShownSince) % (2 * BlinkSeconds) < BlinkSeconds;
        CaretGraphic.Tint = CaretGraphic.Tint.WithAlpha(isSeen ? 1 : 0);
    }
}
