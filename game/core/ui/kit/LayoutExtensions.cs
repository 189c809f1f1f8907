namespace Vantor.UI.Kit;

/// <summary>Extension methods that arrange the objects of a screen. Each call adds a child, or sets where an object stands.</summary>
public static class LayoutExtensions
{
    public static SceneObject Child(this SceneObject parent, string name) => new(name, parent, rect: true);

    /// <summary>Adds a child that places its own children below each other, over its full width.</summary>
    public static SceneObject Column(this SceneObject parent,
        Action<SceneObject>? build = null, float gap = Theme.SpacingS, Insets padding = default, string name = "column") =>
        Line<ColumnLayout>(parent, name, build, gap, padding);

    /// <summary>Adds a child that places its own children side by side.</summary>
    public static SceneObject Row(this SceneObject parent,
        Action<SceneObject>? build = null, float gap = Theme.SpacingS, Insets padding = default, string name = "row") =>
        Line<RowLayout>(parent, name, build, gap, padding);

    /// <summary>Centres the children of a row vertically. They keep their own heights instead of being stretched.</summary>
    public static SceneObject CentreChildren(this SceneObject row)
    {
        var group = row.Get<RowLayout>()!;
        group.StretchesChildren = false;
        group.Alignment = new(0, 0.5f);
        return row;
    }

    static SceneObject Line<T>(SceneObject parent, string name, Action<SceneObject>? build, float gap, Insets padding) where T : LinearLayout, new()
    {
        var line = parent.Child(name);
        line.Add<T>(group =>
        {
            group.Spacing = gap;
            group.Padding = padding;
        });
        build?.Invoke(line);
        return line;
    }

    public static SceneObject Grid(this SceneObject parent, Vector2 cell,
        int columns = 0, float gap = Theme.SpacingS, Action<SceneObject>? build = null, string name = "grid")
    {
        var grid = parent.Child(name);
        grid.Add<GridLayout>(group =>
        {
            group.CellSize = cell;
            group.Columns = columns;
            group.Gap = new(gap);
        });
        build?.Invoke(grid);
        return grid;
    }

    /// <summary>Sets the size that the parent's layout gives to this object. With -1, the content decides.</summary>
    public static SceneObject SetSize(this SceneObject child, float width = -1, float height = -1, float grow = -1)
    {
        var element = child.Get<LayoutElement>() ?? child.Add<LayoutElement>();
        if (width >= 0)
        {
            element.Width = width;
            element.MinWidth = width;
        }
        if (height >= 0)
        {
            element.Height = height;
            element.MinHeight = height;
        }
        if (grow >= 0)
            element.FlexibleWidth = grow;
        return child;
    }

    /// <summary>Adds an empty child that takes all space that its siblings leave.</summary>
    public static void FlexibleSpace(this SceneObject parent)
    {
        var element = parent.Child("spring").SetSize(0, 0).Get<LayoutElement>()!;
        element.FlexibleWidth = 1;
        element.FlexibleHeight = 1;
    }

    /// <summary>Places an object at a point of its parent, from (0, 0) at the lower left to (1, 1). The parent's layout ignores it.</summary>
    public static SceneObject PinAt(this SceneObject child, Vector2 spot, Vector2 size, Vector2 offset = default)
    {
        (child.Get<LayoutElement>() ?? child.Add<LayoutElement>()).IgnoresLayout = true;
        child.Rect!.PlaceAt(spot, size, offset);
        return child;
    }

    /// <summary>Stretches an object over its whole parent. The parent's layout ignores it.</summary>
    public static SceneObject FillParent(this SceneObject child, float margin = 0)
    {
        (child.Get<LayoutElement>() ?? child.Add<LayoutElement>()).IgnoresLayout = true;
        child.Rect!.Stretch(margin);
        return child;
    }

    /// <summary>Adds a scroll view. <paramref name="build"/> adds its content.</summary>
    public static ScrollView Scroll(this SceneObject parent, Action<SceneObject> build,
        float height = -1, bool horizontal = false, float gap = Theme.SpacingS, Insets padding = default)
    {
        var view = parent.Child("scroll").SetSize(height: height);
        view.Add<Mask>(mask => mask.Overhang = new(Theme.CardOverhang, horizontal ? Theme.CardOverhang : 0));
        view.Add<BoxGraphic>(shape => shape.Style = BoxStyle.Plain with { Fill = Colour.Clear });
        var content = horizontal ? view.Row(build, gap, padding, "content") : view.Column(build, gap, padding, "content");
        content.Add<TextureLayer>();
        content.Add<AutoSize>(fit =>
        {
            fit.Width = horizontal;
            fit.Height = !horizontal;
        });
        return view.Add<ScrollView>(scroll =>
        {
            scroll.Content = content.Rect!;
            scroll.Horizontal = horizontal;
            scroll.Vertical = !horizontal;
            scroll.Scrollbar = horizontal ? null : view.Scrollbar(horizontal);
        });
    }
}
