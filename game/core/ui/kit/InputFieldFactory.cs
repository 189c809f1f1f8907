namespace Vantor.UI.Kit;

/// <summary>Creates text fields and dropdown lists.</summary>
public static class InputFieldFactory
{
    const float Height = 48, OptionHeight = 46;
    const int MaxVisibleOptions = 6;

    /// <param name="onEditEnded">Called with the text when the player has finished editing.</param>
    public static TextField TextField(this SceneObject parent, string hint,
        string text = "", Action<string>? onEditEnded = null, int maxLength = 0, float width = -1, string? name = null)
    {
        var frame = parent.Child(name ?? hint).SetSize(width, Height);
        frame.Rect!.SizeDelta = new(MathF.Max(width, 100), Height);
        var background = frame.Add<BoxGraphic>(shape => shape.Style = Theme.Field);
        var view = frame.Child("view");
        view.FillParent(3);
        (view.Rect!.OffsetMin, view.Rect.OffsetMax) = (new(Theme.SpacingS, 3), new(-Theme.SpacingS, -3));
        view.Add<Mask>();
        var hintText = view.Text(hint, Theme.Hint);
        hintText.Object.FillParent();
        var selection = Mark("selection", Theme.Selected);
        var line = view.Text("", Theme.Body with { Size = 20 });
        var caret = Mark("caret", Theme.Ink);
        return frame.Add<TextField>(field =>
        {
            field.Line = line;
            field.Hint = hintText;
            field.Caret = caret;
            field.Selection = selection;
            field.MaxLength = maxLength;
            field.Content = text;
            field.StateChanged = state => background.Style = field.IsEditing ? Theme.FieldActive : state == ControlState.Off ? Theme.FieldOff : Theme.Field;
            if (onEditEnded is not null)
                field.EditEnded.Add(onEditEnded);
        });

        Graphic Mark(string mark, Colour colour) => view.Child(mark).Add<BoxGraphic>(shape => shape.Style = BoxStyle.Plain with { Fill = colour });
    }

    public static Dropdown Dropdown(this SceneObject parent, IEnumerable<string> options,
        int selectedIndex = 0, Action<int>? onChanged = null, float width = -1, string name = "dropdown")
    {
        var face = parent.Child(name).SetSize(width, Height);
        face.Rect!.SizeDelta = new(MathF.Max(width, 100), Height);
        var background = face.Add<BoxGraphic>(shape => shape.Style = Theme.Field);
        var label = face.Text("", Theme.Body with { Size = 20, MinSize = 13, Wraps = false });
        label.Object.FillParent();
        label.Rect.OffsetMin = new(Theme.SpacingS, 0);
        label.Rect.OffsetMax = new(-Height, 0);
        face.Icon("open").Object.PinAt(new(1, 0.5f), new(20), new(-Theme.SpacingS, 0));
        return face.Add<Dropdown>(dropdown =>
        {
            dropdown.Options.AddRange(options);
            dropdown.Label = label;
            dropdown.BuildList = OpenList;
            dropdown.Value = selectedIndex;
            dropdown.StateChanged = state => background.Style = state == ControlState.Off ? Theme.FieldOff : Theme.Field;
            if (onChanged is not null)
                dropdown.Changed.Add(onChanged);
        });
    }

    static SceneObject OpenList(Dropdown dropdown, SceneObject parent)
    {
        var visibleCount = Math.Min(MaxVisibleOptions, dropdown.Options.Count);
        var panel = parent.Child("options");
        panel.Rect!.SizeDelta = new(dropdown.Rect.Width, visibleCount * OptionHeight + 2 * Theme.SpacingXS);
        panel.Add<TextureLayer>();
        panel.Add<BoxGraphic>(shape => shape.Style = Theme.Card with { FillBelow = null });
        SceneObject? selectedRow = null;
        var scroll = panel.Scroll(content =>
        {
            for (var index = 0; index < dropdown.Options.Count; index++)
            {
                var option = index;
                var row = content.PressableBox(option == dropdown.Value ? Theme.OptionChosen : Theme.Option,
                    () => dropdown.Choose(option), dropdown.Options[option],
                    face => face.Text(dropdown.Options[option], Theme.Body with { MinSize = 12, Wraps = false }).Object.FillParent(Theme.SpacingXS));
                row.Object.SetSize(height: OptionHeight);
                if (option == dropdown.Value)
                    selectedRow = row.Object;
            }
        }, spacing: 0);
        scroll.Object.FillParent(Theme.SpacingXS);
        if (selectedRow is not null)
            scroll.ScrollTo(selectedRow.Rect!);
        return panel;
    }
}
