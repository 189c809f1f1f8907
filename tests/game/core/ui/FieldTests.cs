namespace Tests.Game.Core.Ui;

/// <summary>Tests text fields and dropdown lists, with simulated keys and taps.</summary>
public sealed class FieldTests : UiTest
{
    readonly List<string> ended = [];

    void Press(params Key[] keys)
    {
        foreach (var key in keys)
            World.Input.Add(new InputEvent { Kind = InputKind.KeyDown, Key = key });
        Step();
        foreach (var key in keys)
            World.Input.Add(new InputEvent { Kind = InputKind.KeyUp, Key = key });
        Step();
    }

    void Type(string letters)
    {
        foreach (var rune in letters.EnumerateRunes())
            World.Input.Add(new InputEvent { Kind = InputKind.Text, Text = rune.Value });
        Step();
    }

    TextField Field(string name, string content = "", int maxLength = 0)
    {
        var field = Screen.TextField("Hint", content, ended.Add, maxLength, 200, name);
        Step();
        return field;
    }

    [Fact]
    public void A_player_writes_corrects_copies_and_ends_with_enter_escape_or_a_tap_elsewhere()
    {
        var field = Field("name", "old");
        Tap("name");
        Type("Ada Love🎈");
        Press(Key.Backspace);
        Type("lace");
        Assert.Equal("oldAda Lovelace", field.Content);
        Press(Key.Home);
        Press(Key.Delete, Key.Delete, Key.Delete);
        Press(Key.Control, Key.Right);
        Press(Key.Shift, Key.End);
        Assert.Equal(" Lovelace", field.SelectedText);
        Press(Key.Control, Key.X);
        Press(Key.Control, Key.V);
        Press(Key.Control, Key.V);
        Assert.Equal("Ada Lovelace Lovelace", field.Content);
        Press(Key.Enter);
        Assert.Equal((false, "Ada Lovelace Lovelace"), (field.IsEditing, ended[^1]));
        Assert.Equal(Theme.Field, field.Object.Get<BoxGraphic>()!.Style);

        Tap("name");
        Type("!");
        Press(Key.Escape);
        Assert.Equal("Ada Lovelace Lovelace", field.Content);

        // sends many keys before a single step, as when the game has been slow for a moment
        Tap("name");
        Press(Key.Control, Key.A);
        foreach (var letter in "1500<<<<27<800")
            World.Input.Add(
                letter == '<' ? new InputEvent { Kind = InputKind.KeyDown, Key = Key.Backspace } : new InputEvent { Kind = InputKind.Text, Text = letter });
        Step(10);
        Assert.Equal("2800", field.Content);
        Press(Key.Escape);

        Tap("name");
        Press(Key.End);
        Type("?");
        Tap(new Vector2(5));
        Assert.Equal([field.Content, field.Content], [ended[^1], "Ada Lovelace Lovelace?"]);
        Assert.Equal(4, ended.Count);
    }

    [Fact]
    public void What_does_not_fit_is_left_out_and_the_caret_stays_in_view()
    {
        var field = Field("short", maxLength: 6);
        Tap("short");
        World.Clipboard = "12\n345678";
        Press(Key.Control, Key.V);
        Assert.Equal("12 345", field.Content);
        World.Clipboard = "a\u0081b";
        Press(Key.Control, Key.A);
        Press(Key.Control, Key.V);
        Assert.Equal("ab", field.Content);

        var line = Field("long");
        line.Rect.AnchoredPosition = new(0, 100);
        Tap("long");
        Type(new string('m', 60));
        var view = line.Rect.WorldBounds;
        Assert.InRange(line.Caret.Rect.WorldBounds.Centre.X, view.Min.X, view.Max.X);
        Press(Key.Home);
        Assert.InRange(line.Caret.Rect.WorldBounds.Centre.X, view.Min.X, view.Max.X);
        Press(Key.Tab);
        Assert.True(field.IsEditing);
    }

    [Fact]
    public void A_dropdown_opens_chooses_and_closes()
    {
        var chosen = new List<int>();
        var dropdown = Screen.Dropdown(["one", "two", "three"], 0, chosen.Add, 200);
        Step();
        Tap("dropdown");
        Tap("three");
        Assert.Equal((2, "three", false), (dropdown.Value, dropdown.Label.Content, dropdown.IsOpen));
        Tap("dropdown");
        Tap(new Vector2(5));
        Assert.False(dropdown.IsOpen);
        Tap("dropdown");
        Press(Key.Up);
        Press(Key.Escape);
        Assert.Equal((1, false, false), (dropdown.Value, dropdown.IsOpen, World.Input.BackPressed));
        Assert.Equal([2, 1], chosen);
    }

    [Fact]
    public void Tab_goes_round_and_round_both_ways()
    {
        TextField[] fields = [Field("a"), Field("b"), Field("c")];
        foreach (var (index, field) in fields.Index())
            field.Rect.AnchoredPosition = new(0, 100 * index);
        Step();
        Tap("a");
        List<int> seen = [];
        foreach (var keys in (Key[][])[[Key.Tab], [Key.Tab], [Key.Tab], [Key.Shift, Key.Tab], [Key.Shift, Key.Tab]])
        {
            Press(keys);
            seen.Add(Array.FindIndex(fields, static textField => textField.IsEditing));
        }
        Assert.Equal([1, 2, 0, 2, 1], seen);
    }
}
