namespace Vantor.UI.Kit;

/// <summary>Creates text fields and dropdown lists.</summary>
public static class InputFieldFactory
{
    const float Height = 48, MinWidth = 100, OptionHeight = 46;
    const int MaxVisibleOptions = 6;

    /// <summary>Creates a field into which the player types one line of text.</summary>
    /// <param name="hint">The grey text in the empty field.</param>
    /// <param name="onEditEnded">Called with the text when the player has finished editing.</param>
    /// <param name="maxLength">The largest number of characters; 0 for no limit.</param>
    public static TextField AddTextField(this SceneObject parent, string hint,
        string text = "", Action<string>? onEditEnded = null, int maxLength = 0, float width = -1, string? name = null)
    {
        var (frame, background) = AddFrame(parent, name ?? hint, width);

        // cuts off the text at the frame when it is longer than the field
        var view = frame.AddChild("view");
        view.FillParent(3);
        view.Rect!.OffsetMin = new(Theme.SpacingS, 3);
        view.Rect.OffsetMax = new(-Theme.SpacingS, -3);
        view.Add<ClipMask>();

        // in the order in which they are drawn: the selection lies behind the text, and the caret in front of it
        var hintText = view.AddText(hint, Theme.Hint);
        hintText.FillParent();
        var selection = AddColouredArea("selection", Theme.SelectedColour);
        var line = view.AddEmptyText(Theme.Body with { FontSize = 20 });
        var caret = AddColouredArea("caret", Theme.DarkBrown);

        return frame.Add<TextField>(field =>
        {
            field.ContentGraphic = line;
            field.HintGraphic = hintText;
            field.CaretGraphic = caret;
            field.SelectionGraphic = selection;
            field.MaxLength = maxLength;
            field.Content = text;
            field.StateChanged = state => background.Style = field.IsEditing ? Theme.ActiveField : GetFieldStyle(state);
            if (onEditEnded is not null)
                field.EditEnded.Add(onEditEnded);
        });

        Graphic AddColouredArea(string areaName, Colour colour) =>
            view.AddChild(areaName).Add<BoxGraphic>(shape => shape.Style = BoxStyle.Plain with { FillColour = colour });
    }

    /// <summary>Creates a field that shows the selected option. A tap opens the list of all options.</summary>
    /// <param name="selectedIndex">The option that is selected at the start; -1 for none.</param>
    /// <param name="onChanged">Called with the index of the option that was selected.</param>
    public static Dropdown AddDropdown(this SceneObject parent, IEnumerable<string> options,
        int selectedIndex = 0, Action<int>? onChanged = null, float width = -1, string name = "dropdown")
    {
        var (frame, background) = AddFrame(parent, name, width);

        // the text ends before the arrow at the right
        var selectedText = frame.AddEmptyText(Theme.Body with { FontSize = 20, MinFontSize = 13, Wraps = false });
        selectedText.FillParent();
        selectedText.Rect.OffsetMin = new(Theme.SpacingS, 0);
        selectedText.Rect.OffsetMax = new(-Height, 0);
        frame.AddIcon("open").PinAt(Anchor.Right, size: new(20), offset: new(-Theme.SpacingS, 0));

        return frame.Add<Dropdown>(dropdown =>
        {
            dropdown.Options.AddRange(options);
            dropdown.SelectedOptionText = selectedText;
            dropdown.BuildOptionListUnderParent = BuildOptionList;
            dropdown.SelectedIndex = selectedIndex;
            dropdown.StateChanged = state => background.Style = GetFieldStyle(state);

            // added last, so that the selection at the start doesn't call it
            if (onChanged is not null)
                dropdown.SelectionChanged.Add(onChanged);
        });
    }

    static (SceneObject Frame, BoxGraphic Background) AddFrame(SceneObject parent, string name, float width)
    {
        var frame = parent.AddChild(name).SetSize(width, Height);
        frame.Rect!.SizeDelta = new(MathF.Max(width, MinWidth), Height);
        var background = frame.Add<BoxGraphic>(static shape => shape.Style = Theme.Field);
        return (frame, background);
    }

    static BoxStyle GetFieldStyle(ControlState state) => state == ControlState.Disabled ? Theme.DisabledField : Theme.Field;

    /// <summary>Builds the open list of a dropdown, scrolled to the selected option.</summary>
    static SceneObject BuildOptionList(Dropdown dropdown, SceneObject parent)
    {
        var visibleOptions = Math.Min(MaxVisibleOptions, dropdown.Options.Count);
        var panel = parent.AddChild("options");
        panel.Rect!.SizeDelta = new(dropdown.Rect.Width, visibleOptions * OptionHeight + 2 * Theme.SpacingXS);
        panel.Add<CachedUiLayer>();
        panel.Add<BoxGraphic>(static shape => shape.Style = Theme.Card with { GradientBottomColour = null });

        SceneObject? selectedRow = null;
        var scroll = panel.AddScrollView(list =>
        {
            for (var index = 0; index < dropdown.Options.Count; index++)
            {
                var row = AddOption(list, dropdown, index);
                if (index == dropdown.SelectedIndex)
                    selectedRow = row;
            }
        }, spacing: 0);
        scroll.FillParent(Theme.SpacingXS);
        if (selectedRow is not null)
            scroll.ScrollTo(selectedRow.Rect!);
        return panel;
    }

    static SceneObject AddOption(SceneObject list, Dropdown dropdown, int index)
    {
        var text = dropdown.Options[index];
        var style = index == dropdown.SelectedIndex ? Theme.SelectedOption : Theme.DropdownOption;
        var button = list.AddBoxButton(style, onClick: () => dropdown.SelectOption(index), name: text, face =>
            face.AddText(text, Theme.Body with { MinFontSize = 12, Wraps = false }).FillParent(Theme.SpacingXS));
        return button.Object.SetSize(height: OptionHeight);
    }
}
