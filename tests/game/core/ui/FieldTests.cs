namespace Tests.Game.Core.Ui;

/// <summary>Tests text fields and dropdown lists, with simulated keys and taps.</summary>
public sealed class FieldTests : UiTest
{
    readonly List<string> submittedTexts = [];

    /// <summary>Presses and releases keys so quickly that both happen before the next step.</summary>
    void PressKeys(params Key[] keys)
    {
        foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyUp])
            foreach (var key in keys)
                World.Input.AddEvent(new InputEvent { Kind = kind, Key = key });
        StepWorld(2);
    }

    void TypeText(string letters)
    {
        foreach (var rune in letters.EnumerateRunes())
            World.Input.AddEvent(new InputEvent { Kind = InputKind.Text, Character = rune.Value });
        StepWorld();
    }

    TextField AddTextField(string name, string content = "", int maxLength = 0)
    {
        var field = Screen.AddTextField("Hint", content, submittedTexts.Add, maxLength, 200, name);
        StepWorld();
        return field;
    }

    [Fact]
    public void Text_field_supports_editing_clipboard_submitting_and_cancelling()
    {
        World.Window = Device;
        var field = AddTextField("name", "old");

        // the emoji is one letter for the Backspace key
        Tap("name");
        Assert.True(Device.ReceivesText);
        TypeText("Ada Love🎈");
        PressKeys(Key.Backspace);
        TypeText("lace");
        Assert.Equal("oldAda Lovelace", field.Content);

        // deletes the three letters of "old"
        PressKeys(Key.Home);
        PressKeys(Key.Delete, Key.Delete, Key.Delete);

        // selects everything behind the first word, cuts it out, and pastes it twice
        PressKeys(Key.Control, Key.Right);
        PressKeys(Key.Shift, Key.End);
        Assert.Equal(" Lovelace", field.SelectedText);
        PressKeys(Key.Control, Key.X);
        PressKeys(Key.Control, Key.V);
        PressKeys(Key.Control, Key.V);
        Assert.Equal("Ada Lovelace Lovelace", field.Content);

        // the Enter key must submit the text and end the editing
        PressKeys(Key.Enter);
        Assert.False(field.IsEditing);
        Assert.Equal("Ada Lovelace Lovelace", submittedTexts[^1]);
        Assert.False(Device.ReceivesText);
        Assert.Equal(Theme.Field, field.Object.Get<BoxGraphic>()!.Style);

        // the Escape key must restore the text
        Tap("name");
        TypeText("!");
        PressKeys(Key.Escape);
        Assert.Equal("Ada Lovelace Lovelace", field.Content);

        AssertManyKeysInOneStepAreHandled(field);

        // a tap beside the field must submit the text, too
        Tap("name");
        PressKeys(Key.End);
        TypeText("?");
        Tap(new Vector2(5));
        Assert.Equal("Ada Lovelace Lovelace?", field.Content);
        Assert.Equal("Ada Lovelace Lovelace?", submittedTexts[^1]);

        // the two edits that were cancelled have submitted the restored text
        Assert.Equal(4, submittedTexts.Count);
    }

    /// <summary>Sends many keys before a single step, as when the game has been slow for a moment. Restores the field's text afterwards.</summary>
    void AssertManyKeysInOneStepAreHandled(TextField field)
    {
        Tap("name");
        PressKeys(Key.Control, Key.A);

        // "<" stands for the Backspace key
        foreach (var letter in "1500<<<<27<800")
        {
            var input = letter == '<'
                ? new InputEvent { Kind = InputKind.KeyDown, Key = Key.Backspace }
                : new InputEvent { Kind = InputKind.Text, Character = letter };
            World.Input.AddEvent(input);
        }

        StepWorld(10);
        Assert.Equal("2800", field.Content);
        PressKeys(Key.Escape);
    }

    [Fact]
    public void Text_field_shortens_overlong_text_and_keeps_the_caret_visible()
    {
        var shortField = AddTextField("short", maxLength: 6);
        Tap("short");

        // a line break must become a space, and only the first six letters fit
        Paste("12\n345678");
        Assert.Equal("12 345", shortField.Content);

        // the control character between the two letters must be left out
        const string controlCharacter = "\u0081";
        PressKeys(Key.Control, Key.A);
        Paste($"a{controlCharacter}b");
        Assert.Equal("ab", shortField.Content);

        // a text that is much longer than its field must scroll with the caret, first to its end and then back to its start
        var longField = AddTextField("long");
        longField.Rect.AnchoredPosition = new(0, 100);
        Tap("long");
        TypeText(new string('m', 60));
        AssertCaretIsVisible(longField);
        PressKeys(Key.Home);
        AssertCaretIsVisible(longField);

        // the Tab key must lead to the other field
        PressKeys(Key.Tab);
        Assert.True(shortField.IsEditing);

        void Paste(string text)
        {
            World.Clipboard = text;
            PressKeys(Key.Control, Key.V);
        }
    }

    static void AssertCaretIsVisible(TextField field)
    {
        var visiblePart = field.Rect.WorldBounds;
        var caretX = field.CaretGraphic.Rect.WorldBounds.Centre.X;
        Assert.InRange(caretX, visiblePart.Min.X, visiblePart.Max.X);
    }

    [Fact]
    public void Dropdown_selects_an_option_by_tap_or_arrow_key_and_closes()
    {
        var selectedIndexes = new List<int>();
        var dropdown = Screen.AddDropdown(["one", "two", "three"], selectedIndex: 0, onChanged: selectedIndexes.Add, width: 200);
        StepWorld();

        // opens the list, and selects the last option
        Tap("dropdown");
        Tap("three");
        Assert.Equal(2, dropdown.SelectedIndex);
        Assert.Equal("three", dropdown.SelectedOptionText.Content);
        Assert.False(dropdown.IsListOpen);

        // a tap outside the open list must close it
        var cornerOfScreen = new Vector2(5);
        Tap("dropdown");
        Tap(cornerOfScreen);
        Assert.False(dropdown.IsListOpen);

        // the arrow key must select the previous option
        Tap("dropdown");
        PressKeys(Key.Up);
        Assert.Equal(1, dropdown.SelectedIndex);

        // the Escape key must close only the list, and not the page below it; the selected option must stay
        PressKeys(Key.Escape);
        Assert.Equal(1, dropdown.SelectedIndex);
        Assert.False(dropdown.IsListOpen);
        Assert.False(World.Input.WasBackPressed);

        Assert.Equal([2, 1], selectedIndexes);
    }

    [Fact]
    public void Tab_key_cycles_through_text_fields_in_both_directions()
    {
        // places the fields at different heights, so that a tap can hit each of them
        TextField first = AddTextField("a"), second = AddTextField("b"), third = AddTextField("c");
        TextField[] fields = [first, second, third];
        foreach (var (index, field) in fields.Index())
            field.Rect.AnchoredPosition = new(0, 100 * index);
        StepWorld();

        // Tab must lead to the next field, and from the last one to the first one
        Tap("a");
        AssertKeysLeadTo(second, Key.Tab);
        AssertKeysLeadTo(third, Key.Tab);
        AssertKeysLeadTo(first, Key.Tab);

        // Shift+Tab must lead back in the same way
        AssertKeysLeadTo(third, Key.Shift, Key.Tab);
        AssertKeysLeadTo(second, Key.Shift, Key.Tab);

        void AssertKeysLeadTo(TextField expectedField, params Key[] keys)
        {
            PressKeys(keys);
            Assert.Same(expectedField, Array.Find(fields, static field => field.IsEditing));
        }
    }
}
