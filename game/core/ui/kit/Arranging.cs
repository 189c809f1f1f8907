namespace Vantor.UI.Kit;

/// <summary>Builds screens from top to bottom as they are read: each call adds a part below or beside the last.</summary>
public static class Arranging
{
    public static SceneObject Child(this SceneObject parent, string name) => new(name, parent, rect: true);

    /// <summary>Children stand below each other over the full width.</summary>
    public static SceneObject Column(this SceneObject parent, Action<SceneObject>? build = null, float gap = Theme.Space, Edges padding = default, string name = "column") =>
        Line<ColumnGroup>(parent, name, build, gap, padding);

    /// <summary>Children stand beside each other.</summary>
    public static SceneObject Row(this SceneObject parent, Action<SceneObject>? build = null, float gap = Theme.Space, Edges padding = default, string name = "row") =>
        Line<RowGroup>(parent, name, build, gap, padding);

    /// <summary>Lets the children of a row keep their heights and stand on one middle line.</summary>
    public static SceneObject Centred(this SceneObject row)
    {
        var group = row.Get<RowGroup>()!;
        group.Stretches = false;
        group.Alignment = new(0, 0.5f);
        return row;
    }

    static SceneObject Line<T>(SceneObject parent, string name, Action<SceneObject>? build, float gap, Edges padding) where T : LineGroup, new()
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

    public static SceneObject Grid(this SceneObject parent, Vector2 cell, int columns = 0, float gap = Theme.Space, Action<SceneObject>? build = null, string name = "grid")
    {
        var grid = parent.Child(name);
        grid.Add<GridGroup>(group =>
        {
            group.CellSize = cell;
            group.Columns = columns;
            group.Gap = new(gap);
        });
        build?.Invoke(grid);
        return grid;
    }

    /// <summary>Asks the layout for a size; -1 leaves it to the content.</summary>
    public static SceneObject Sized(this SceneObject one, float width = -1, float height = -1, float grow = -1)
    {
        var element = one.Get<LayoutElement>() ?? one.Add<LayoutElement>();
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
        return one;
    }

    /// <summary>Takes what is left over between its neighbours.</summary>
    public static void Spring(this SceneObject parent)
    {
        var element = parent.Child("spring").Sized(0, 0).Get<LayoutElement>()!;
        element.FlexibleWidth = 1;
        element.FlexibleHeight = 1;
    }

    /// <summary>Puts a part on a spot of its parent (0, 0 is the lower left), outside the parent's layout.</summary>
    public static SceneObject Pinned(this SceneObject one, Vector2 spot, Vector2 size, Vector2 offset = default)
    {
        (one.Get<LayoutElement>() ?? one.Add<LayoutElement>()).IgnoresLayout = true;
        one.Rect!.At(spot, size, offset);
        return one;
    }

    /// <summary>Lays a part over its whole parent, outside the parent's layout.</summary>
    public static SceneObject Filling(this SceneObject one, float margin = 0)
    {
        (one.Get<LayoutElement>() ?? one.Add<LayoutElement>()).IgnoresLayout = true;
        one.Rect!.Stretch(margin);
        return one;
    }

    /// <summary>A view that scrolls what stands in it.</summary>
    public static ScrollView Scroll(this SceneObject parent, Action<SceneObject> build, float height = -1, bool horizontal = false, float gap = Theme.Space, Edges padding = default)
    {
        var view = parent.Child("scroll").Sized(height: height);
        view.Add<Mask>(mask => mask.Overhang = new(Theme.CardOverhang, horizontal ? Theme.CardOverhang : 0));
        view.Add<Shape>(shape => shape.Style = BoxStyle.Plain with { Fill = Colour.Clear });
        var content = horizontal ? view.Row(build, gap, padding, "content") : view.Column(build, gap, padding, "content");
        content.Add<Layer>();
        content.Add<FitSize>(fit =>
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
