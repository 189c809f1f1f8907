namespace Vantor.UI.Kit;

/// <summary>Creates text fields and dropdown lists.</summary>
public static class InputFieldFactory
{
    const float Height = 48, OptionHeight = 46;
    const int MaxVisibleOptions = 6;

    /// <param name="onEditEnded">Called with the text when the player has finished editing.</param>
    public static TextField AddTextField(this SceneObject parent, string hint,
        string text = "", Action<string>? onEditEnded = null, int maxLength = 0, float width = -1, string? name = null)
    {
        var frame = parent.AddChild(name ?? hint).SetSize(width, Height);
        frame.Rect!.SizeDelta = new(MathF.Max(width, 100), Height);
        var background = frame.Add<BoxGraphic>(shape => shape.Style = Theme.Field);
        var view = frame.AddChild("view");
        view.FillParent(3);
        view.Rect!.OffsetMin = new(Theme.SpacingS, 3);
        view.Rect.OffsetMax = new(-Theme.SpacingS, -3);
        view.Add<ClipMask>();
        var hintText = view.AddText(hint, Theme.Hint);
        hintText.FillParent();
        var selection = Mark("selection", Theme.SelectedColour);
        var line = view.AddText("", Theme.Body with { FontSize = 20 });
        var caret = Mark("caret", Theme.DarkBrown);
        return frame.Add<TextField>(field =>
        {
            field.ContentGraphic = line;
            field.HintGraphic = hintText;
            field.CaretGraphic = caret;
            field.SelectionGraphic = selection;
            field.MaxLength = maxLength;
            field.Content = text;
            field.StateChanged = state => background.Style = field.IsEditing ? Theme.ActiveField
                : state == ControlState.Disabled ? Theme.DisabledField : Theme.Field;
            if (onEditEnded is not null)
                field.EditEnded.Add(onEditEnded);
        });

        Graphic Mark(string mark, Colour colour) => view.AddChild(mark).Add<BoxGraphic>(shape => shape.Style = BoxStyle.Plain with { FillColour = colour });
    }

    public static Dropdown AddDropdown(this SceneObject parent, IEnumerable<string> options,
        int selectedIndex = 0, Action<int>? onChanged = null, float width = -1, string name = "dropdown")
    {
        var face = parent.AddChild(name).SetSize(width, Height);
        face.Rect!.SizeDelta = new(MathF.Max(width, 100), Height);
        var background = face.Add<BoxGraphic>(shape => shape.Style = Theme.Field);
        var label = face.AddText("", Theme.Body with { FontSize = 20, MinFontSize = 13, Wraps = false });
        label.FillParent();
        label.Rect.OffsetMin = new(Theme.SpacingS, 0);
        label.Rect.OffsetMax = new(-Height, 0);
        face.AddIcon("open").PinAt(Anchor.Right, size: new(20), offset: new(-Theme.SpacingS, 0));
        return face.Add<Dropdown>(dropdown =>
        {
            dropdown.Options.AddRange(options);
            dropdown.SelectedOptionText = label;
            dropdown.BuildOptionListUnderParent = BuildOptionList;
            dropdown.SelectedIndex = selectedIndex;
            dropdown.StateChanged = state => background.Style = state == ControlState.Disabled ? Theme.DisabledField : Theme.Field;
            if (onChanged is not null)
                dropdown.SelectionChanged.Add(onChanged);
        });
    }

    static SceneObject BuildOptionList(Dropdown dropdown, SceneObject parent)
    {
        var visibleCount = Math.Min(MaxVisibleOptions, dropdown.Options.Count);
        var panel = parent.AddChild("options");
        panel.Rect!.SizeDelta = new(dropdown.Rect.Width, visibleCount * OptionHeight + 2 * Theme.SpacingXS);
        panel.Add<CachedUiLayer>();
        panel.Add<BoxGraphic>(shape => shape.Style = Theme.Card with { GradientBottomColour = null });
        SceneObject? selectedRow = null;
        var scroll = panel.AddScrollView(content =>
        {
            for (var index = 0; index < dropdown.Options.Count; index++)
            {
                var option = index;
                var row = content.AddBoxButton(option == dropdown.SelectedIndex ? Theme.SelectedOption : Theme.DropdownOption,
                    () => dropdown.SelectOption(option), dropdown.Options[option],
                    face => face.AddText(dropdown.Options[option], Theme.Body with { MinFontSize = 12, Wraps = false }).Object.FillParent(Theme.SpacingXS));
                row.Object.SetSize(height: OptionHeight);
                if (option == dropdown.SelectedIndex)
                    selectedRow = row.Object;
            }
        }, spacing: 0);
        scroll.FillParent(Theme.SpacingXS);
        if (selectedRow is not null)
            scroll.ScrollTo(selectedRow.Rect!);
        return panel;
    }
}
