namespace Engine;

/// <summary>A single line of text that the player can edit. Enter, or a tap elsewhere, ends the editing. Escape also restores the old text.</summary>
public sealed class TextField : Control, ISelectable, IKeyReceiver, IDraggable
{
    const double BlinkSeconds = 0.5, DoubleTapSeconds = 0.4;

    // the height of the caret and of the selection, as a multiple of the font size
    const float LineHeightPerFontSize = 1.3f;

    // the caret, and the space for it behind the last letter, in units of the canvas
    const float CaretWidth = 2, CaretSpace = 3;

    string content = "", contentBeforeEditing = "";

    // The text between the anchor and the caret is selected. Both are the index of the letter behind them.
    int caretIndex, anchorIndex;

    // the width of the text that is cut off at the left, because the text is longer than the field
    float hiddenWidth;
    double caretShownSince, lastTapSeconds = double.NegativeInfinity;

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
            content = MakeValid(value);
            caretIndex = anchorIndex = content.Length;
            hiddenWidth = 0;
            UpdateGraphics();
        }
    }

    public string SelectedText => content[SelectionStart..SelectionEnd];

    bool HasSelection => anchorIndex != caretIndex;
    int SelectionStart => Math.Min(anchorIndex, caretIndex);
    int SelectionEnd => Math.Max(anchorIndex, caretIndex);

    protected internal override void OnCreated()
    {
        // the text begins at the left edge of its parent, is as high as the parent, and may be wider
        ContentGraphic.Style = ContentGraphic.Style with { Wraps = false, Shortens = false, ReadsTags = false, MinFontSize = 0, Align = TextAlign.Left };
        ContentGraphic.Rect.AnchorMin = Vector2.Zero;
        ContentGraphic.Rect.AnchorMax = new(0, 1);
        ContentGraphic.Rect.Pivot = new(0, 0.5f);
        PlaceAtLeftEdge(CaretGraphic.Rect);
        PlaceAtLeftEdge(SelectionGraphic.Rect);

        // touches must reach this field, not its parts
        ContentGraphic.CatchesTouches = CaretGraphic.CatchesTouches = SelectionGraphic.CatchesTouches = false;

        // the width of the field must be known, because it determines which part of the text is visible
        World.Ui.UpdateLayouts();
        UpdateGraphics();
    }

    static void PlaceAtLeftEdge(AnchoredRect rect)
    {
        rect.AnchorMin = new(0, 0.5f);
        rect.AnchorMax = new(0, 0.5f);
        rect.Pivot = new(0, 0.5f);
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        if (IsEditing)
            EndEditing();
    }

    void ISelectable.OnSelected(bool isSelected)
    {
        if (isSelected == IsEditing)
            return;
        if (isSelected && !IsInteractableInHierarchy)
            return;

        IsEditing = isSelected;
        World.Window?.ReceivesText = isSelected;
        UpdateAppearance();
        if (isSelected)
            HandleEditStart();
        else
            HandleEditEnd();
    }

    void HandleEditStart()
    {
        contentBeforeEditing = content;
        SelectAll();
    }

    void HandleEditEnd()
    {
        anchorIndex = caretIndex;
        hiddenWidth = 0;
        lastTapSeconds = double.NegativeInfinity; // a tap that begins to edit again isn't the second one of a double tap
        UpdateGraphics();
        EditEnded.Invoke(content);
    }

    /// <summary>Deselects this field, which then ends the editing in <see cref="ISelectable.OnSelected"/>.</summary>
    void EndEditing() => World.Ui.Input.SelectedObject = null;

    // --- keys

    void IKeyReceiver.OnKeys(Input input)
    {
        if (!IsEditing)
            return;

        if (input.TypedText.Length > 0)
            ReplaceSelection(input.TypedText.ToString());

        var isCommand = input.IsHeld(Key.Control) || input.IsHeld(Key.Command);
        var isShiftHeld = input.IsHeld(Key.Shift);
        var index = 0;
        while (IsEditing && index < input.PressedKeys.Count)
        {
            var key = input.PressedKeys[index];
            if (HandleKey(key, isCommand, extendsSelection: isShiftHeld))
                input.Consume(key); // removes the key, so that the next one has the same index
            else
                index++;
        }
    }

    /// <summary>Does what a key means in a text field. Returns false if it means nothing there.</summary>
    /// <param name="isCommand">True while Control or Command is held. Arrow and delete keys then affect whole words.</param>
    bool HandleKey(Key key, bool isCommand, bool extendsSelection)
    {
        switch (key)
        {
            case Key.Left:
                MoveCaretSideways(direction: -1, byWord: isCommand, extendsSelection);
                return true;
            case Key.Right:
                MoveCaretSideways(direction: 1, byWord: isCommand, extendsSelection);
                return true;
            case Key.Home or Key.Up:
                MoveCaret(index: 0, extendsSelection);
                return true;
            case Key.End or Key.Down:
                MoveCaret(content.Length, extendsSelection);
                return true;
            case Key.Backspace:
                DeleteSelectionOrNext(direction: -1, byWord: isCommand);
                return true;
            case Key.Delete:
                DeleteSelectionOrNext(direction: 1, byWord: isCommand);
                return true;
            case Key.Escape when !EscapeKeepsText:
                RestoreContent();
                EndEditing();
                return true;
            case Key.Enter or Key.Escape:
                EndEditing();
                return true;
            case Key.A when isCommand:
                SelectAll();
                return true;
            case Key.C when isCommand:
                CopySelection();
                return true;
            case Key.X when isCommand:
                CopySelection();
                ReplaceSelection("");
                return true;
            case Key.V when isCommand:
                ReplaceSelection(World.Clipboard);
                return true;
            default:
                return false;
        }
    }

    /// <summary>Moves the caret by a letter or a word, to the left (<paramref name="direction"/> -1) or to the right (1). If letters are selected, a movement
    /// by a letter only moves the caret to their end, and deselects them.</summary>
    void MoveCaretSideways(int direction, bool byWord, bool extendsSelection)
    {
        if (HasSelection && !byWord && !extendsSelection)
            MoveCaret(direction < 0 ? SelectionStart : SelectionEnd, extendsSelection: false);
        else
            MoveCaret(FindNextIndex(direction, byWord), extendsSelection);
    }

    void MoveCaret(int index, bool extendsSelection)
    {
        caretIndex = index;
        if (!extendsSelection)
            anchorIndex = index;
        UpdateGraphics();
    }

    /// <summary>Deletes the selected letters. If there are none, deletes the letter or word before the caret (<paramref name="direction"/> -1) or after it
    /// (1).</summary>
    void DeleteSelectionOrNext(int direction, bool byWord)
    {
        if (!HasSelection)
            caretIndex = FindNextIndex(direction, byWord); // selects what will be deleted, because the anchor stays
        ReplaceSelection("");
    }

    void RestoreContent()
    {
        var wasChanged = content != contentBeforeEditing;
        Content = contentBeforeEditing;
        if (wasChanged)
            Changed.Invoke(content);
    }

    void SelectAll()
    {
        anchorIndex = 0;
        caretIndex = content.Length;
        UpdateGraphics();
    }

    void CopySelection()
    {
        if (HasSelection)
            World.Clipboard = SelectedText;
    }

    /// <summary>Replaces the selected letters with others, or inserts these at the caret if none are selected.</summary>
    void ReplaceSelection(string letters)
    {
        // the field can be switched off while the player is editing; the selected letters then stay, and are deselected
        if (!IsInteractableInHierarchy)
        {
            anchorIndex = caretIndex;
            return;
        }

        letters = MakeValid(letters);
        var remainingContent = content.Remove(SelectionStart, SelectionEnd - SelectionStart);
        if (MaxLength > 0)
            letters = Truncate(letters, MaxLength - remainingContent.Length);

        var newContent = remainingContent.Insert(SelectionStart, letters);
        caretIndex = anchorIndex = SelectionStart + letters.Length;
        var isChanged = newContent != content;
        content = newContent;
        UpdateGraphics();
        if (isChanged)
            Changed.Invoke(content);
    }

    // --- letters

    /// <summary>Replaces line breaks with spaces, removes other control characters, and cuts off what is longer than <see cref="MaxLength"/>.</summary>
    string MakeValid(string? text)
    {
        text ??= "";
        if (text.Any(char.IsControl))
        {
            var singleLine = text.ReplaceLineEndings(" ");
            text = string.Concat(singleLine.Where(static letter => !char.IsControl(letter)));
        }

        return MaxLength > 0 ? Truncate(text, MaxLength) : text;
    }

    /// <summary>Returns the first letters of a text, but never half of a surrogate pair at the end.</summary>
    static string Truncate(string text, int maxLength)
    {
        if (text.Length <= maxLength)
            return text;
        if (maxLength <= 0)
            return "";

        var endsInsidePair = char.IsHighSurrogate(text[maxLength - 1]);
        return text[..(endsInsidePair ? maxLength - 1 : maxLength)];
    }

    /// <summary>Returns where the caret is after it has moved by a letter or a word, to the left (<paramref name="direction"/> -1) or to the right
    /// (1).</summary>
    int FindNextIndex(int direction, bool byWord) => byWord ? SkipWord(caretIndex, direction) : SkipLetter(caretIndex, direction);

    /// <summary>Returns the index behind the next letter if <paramref name="direction"/> is 1, or the index of the previous letter if it is -1. A surrogate
    /// pair, such as an emoji, counts as one letter.</summary>
    int SkipLetter(int from, int direction)
    {
        var index = Math.Clamp(from + direction, 0, content.Length);
        var isInsidePair = index > 0 && index < content.Length && char.IsLowSurrogate(content[index]);
        return isInsidePair ? index + direction : index;
    }

    /// <summary>Returns the end of the next word if <paramref name="direction"/> is 1, or the start of the previous word if it is -1.</summary>
    int SkipWord(int from, int direction)
    {
        var nearWordEdge = SkipCharacters(from, direction, isInWord: false);
        return SkipCharacters(nearWordEdge, direction, isInWord: true);
    }

    /// <summary>Moves past all characters that belong to a word, or past all that don't, and returns the index behind them.</summary>
    int SkipCharacters(int from, int direction, bool isInWord)
    {
        var index = from;
        var end = direction > 0 ? content.Length : 0;
        while (index != end)
        {
            var character = direction > 0 ? content[index] : content[index - 1];
            if (char.IsLetterOrDigit(character) != isInWord)
                break;

            index += direction;
        }

        return index;
    }

    // --- touches

    /// <summary>Moves the caret to the finger. The second tap of a double tap selects the word there.</summary>
    protected override void HandlePress(Pointer pointer)
    {
        var isDoubleTap = World.Time.UnscaledSeconds - lastTapSeconds < DoubleTapSeconds;
        lastTapSeconds = World.Time.UnscaledSeconds;
        var tappedIndex = GetIndexAt(pointer.Position);
        if (isDoubleTap)
            SelectWordAt(tappedIndex);
        else
            MoveCaret(tappedIndex, extendsSelection: false);
    }

    void SelectWordAt(int index)
    {
        // Both searches begin one letter too far. Otherwise, a tap on the edge of a word would also select the word beside it.
        var indexAfter = Math.Min(index + 1, content.Length);
        var indexBefore = Math.Max(index - 1, 0);
        var wordStart = SkipWord(indexAfter, direction: -1);
        var wordEnd = SkipWord(indexBefore, direction: 1);

        anchorIndex = wordStart;
        caretIndex = wordEnd;
        UpdateGraphics();
    }

    /// <summary>A horizontal movement selects letters. Any other can scroll the page around the field.</summary>
    bool IDraggable.OnDragBegin(Pointer pointer)
    {
        var movement = Vector2.Abs(pointer.Position - pointer.StartPosition);
        var isHorizontal = movement.X >= movement.Y;
        return IsEditing && isHorizontal;
    }

    void IDraggable.OnDrag(Pointer pointer) => MoveCaret(GetIndexAt(pointer.Position), extendsSelection: true);

    void IDraggable.OnDragEnd(Pointer pointer) { }

    /// <summary>Returns the index between two letters that is nearest to a position on the screen.</summary>
    int GetIndexAt(Vector2 position)
    {
        // the local coordinates of the text begin at its left end
        var distanceFromLeft = Vector3.Transform(new Vector3(position, 0), ContentGraphic.Object.WorldToLocal).X;
        var index = 0;
        var letterStart = 0f;
        while (index < content.Length)
        {
            var nextIndex = SkipLetter(index, 1);
            var letterWidth = MeasureWidth(content.AsSpan(index, nextIndex - index));
            var letterMiddle = letterStart + letterWidth / 2;
            if (letterMiddle > distanceFromLeft)
                break;

            letterStart += letterWidth;
            index = nextIndex;
        }

        return index;
    }

    // --- appearance

    /// <summary>Returns the width of some letters in units of the canvas.</summary>
    float MeasureWidth(ReadOnlySpan<char> letters)
    {
        var font = Fonts.GetFont(ContentGraphic.Style.Weight);
        var widthPerFontSize = 0f;
        foreach (var rune in letters.EnumerateRunes())
            widthPerFontSize += font.GetLetterWidthPerFontSize(rune.Value);
        return widthPerFontSize * ContentGraphic.Style.FontSize;
    }

    /// <summary>Updates the text, the caret and the selection. A long text is moved so that the caret is visible.</summary>
    void UpdateGraphics()
    {
        // the content can be set before the graphics
        if (ContentGraphic?.Object is null)
            return;

        var visibleWidth = ContentGraphic.Object.Parent!.Rect!.Width;
        var textWidth = MeasureWidth(content);
        var caretDistance = MeasureWidth(content.AsSpan(0, caretIndex));
        UpdateHiddenWidth(visibleWidth, textWidth, caretDistance);

        ContentGraphic.Content = content;
        ContentGraphic.Rect.SizeDelta = new(MathF.Max(visibleWidth, textWidth + CaretSpace), 0);
        ContentGraphic.Rect.AnchoredPosition = new(-hiddenWidth, 0);
        if (HintGraphic is not null)
            SetVisible(HintGraphic, content.Length == 0);

        var lineHeight = ContentGraphic.Style.FontSize * LineHeightPerFontSize;
        PlaceInText(CaretGraphic.Rect, caretDistance, size: new(CaretWidth, lineHeight));

        var selectionDistance = MeasureWidth(content.AsSpan(0, SelectionStart));
        PlaceInText(SelectionGraphic.Rect, selectionDistance, size: new(MeasureWidth(SelectedText), lineHeight));
        SetVisible(SelectionGraphic, IsEditing && HasSelection);

        // the caret is always visible directly after a change
        caretShownSince = World.Time.UnscaledSeconds;
        BlinkCaret();
    }

    /// <summary>Places the caret or the selection at a distance from the first letter.</summary>
    void PlaceInText(AnchoredRect rect, float distance, Vector2 size)
    {
        rect.SizeDelta = size;
        rect.AnchoredPosition = new(distance - hiddenWidth, 0);
    }

    /// <summary>Determines how much of the text is cut off at the left.</summary>
    void UpdateHiddenWidth(float visibleWidth, float textWidth, float caretDistance)
    {
        if (IsEditing)
        {
            // the caret must be visible
            var minHiddenWidth = MathF.Max(0, caretDistance + CaretSpace - visibleWidth);
            hiddenWidth = Math.Clamp(hiddenWidth, minHiddenWidth, caretDistance);
        }

        // there must be no empty space behind a long text
        var maxHiddenWidth = MathF.Max(0, textWidth + CaretSpace - visibleWidth);
        hiddenWidth = MathF.Min(hiddenWidth, maxHiddenWidth);
    }

    protected internal override void OnStep()
    {
        if (IsEditing)
            BlinkCaret();
    }

    /// <summary>Shows or hides the caret, depending on the time since the last change.</summary>
    void BlinkCaret()
    {
        var secondsInBlink = (World.Time.UnscaledSeconds - caretShownSince) % (2 * BlinkSeconds);
        SetVisible(CaretGraphic, IsEditing && secondsInBlink < BlinkSeconds);
    }

    static void SetVisible(Graphic graphic, bool isVisible) => graphic.Tint = graphic.Tint.WithAlpha(isVisible ? 1 : 0);
}
