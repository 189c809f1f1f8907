namespace Vantor;

/// <summary>The city's page. Features add their buttons along its edges.</summary>
public static class CityMainPage
{
    const float TopBarHeight = 92, SideWidth = 96, HalfSign = 14;

    sealed record PageButton(CityPageArea Edge, int Order, Action<SceneObject> Build, Func<SceneObject, bool>? IsOpen, TutorialStageType Lesson);

    sealed class PageButtonList : List<PageButton>;

    /// <summary>Adds a button, or something else that leads to a feature.</summary>
    /// <param name="order">The order within the edge, from the top down. In the corner, the lowest number is nearest to the screen's edge.</param>
    /// <param name="build">Creates the button in the given column or row, and sets its size.</param>
    /// <param name="isOpen">Returns whether the feature is open to the player. Called until it is true. Null if the feature opens after the first
    /// tutorials.</param>
    /// <param name="lesson">The tutorial stage that explains the button. The button appears with it.</param>
    public static void AddButton(World world, CityPageArea edge, int order, Action<SceneObject> build,
        Func<SceneObject, bool>? isOpen = null, TutorialStageType lesson = TutorialStageType.None)
    {
        var parts = world.GetSingleton<PageButtonList>();
        // when the game restarts, features add their buttons again: replace the old ones
        parts.RemoveAll(part => part.Build.Method == build.Method);
        parts.Add(new(edge, order, build, isOpen, lesson));
    }

    /// <summary>Returns from the map to the city, because a page above the map can lead here.</summary>
    static void ReturnFromMap()
    {
        if (DataContainers.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera == MyCameraType.MAP)
            HelperCore.ChangeCamera(MyCameraType.CITY);
    }

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("city page").FillParent();
        var fade = home.Add<CanvasGroupTransition>();
        fade.SetState(false);
        var parts = home.World.GetSingleton<PageButtonList>().OrderBy(static part => part.Order).ToLookup(static part => part.Edge);
        var arrivals = home.Add<CityPageButtonRevealer>();
        var (left, right) = (Side("left", 0), Side("right", 1));
        var corner = home.Row(null, Theme.SpacingS, name: "corner").PinAt(new(1, 0), new(640, 96), new(-Theme.SpacingM, Theme.SpacingM));
        corner.Get<RowLayout>()!.Alignment = new(1, 0);
        corner.Get<RowLayout>()!.StretchesChildren = false;
        // the taller of the two columns must stay clear of the buttons at the left edge
        var offers = home.Row(null, Theme.SpacingS, name: "offers").PinAt(Vector2.Zero, new(240, 220), new(Theme.SpacingM, Theme.SpacingM));
        offers.Get<RowLayout>()!.Alignment = Vector2.Zero;
        offers.Get<RowLayout>()!.StretchesChildren = false;
        Fill(left, CityPageArea.Left);
        Fill(right, CityPageArea.Right);
        Fill(corner, CityPageArea.Corner);
        Fill(offers.Column(null, Theme.SpacingXS, name: "guests"), CityPageArea.LastingOffers);
        Fill(offers.Column(null, Theme.SpacingXS, name: "goods"), CityPageArea.Offers);
        home.Add<EdgeBadgeHighlighter>();
        Button[] buttons = [.. left.GetAllInBranch<Button>(withInactive: true), .. right.GetAllInBranch<Button>(withInactive: true),
            .. corner.GetAllInBranch<Button>(withInactive: true)];
        FloatingSigns.HideUnderButtons(home.World, pixel =>
        {
            foreach (var button in buttons)
                if (button is { IsDestroyed: false, Object.ActiveInHierarchy: true }
                    && button.Rect.WorldBounds.Grow(HalfSign * button.Object.WorldScale.X).Contains(pixel))
                    return true;
            return false;
        });
        CityBuildingTipsNotificationTriggerComponent.Build(home);
        var main = home.Add<UIPage>(page => page.transitions = [fade]);
        main.onEnterPage.Add(ReturnFromMap);
        return main;

        SceneObject Side(string name, float edge)
        {
            var column = home.Column(null, Theme.SpacingS, name: name);
            column.Rect!.AnchorMin = new(edge, 0);
            column.Rect.AnchorMax = new(edge, 1);
            column.Rect.Pivot = new(edge, 1);
            column.Rect.SizeDelta = new(SideWidth, -TopBarHeight);
            column.Rect.AnchoredPosition = new(edge == 0 ? Theme.SpacingM : -Theme.SpacingM, -TopBarHeight);
            column.Get<ColumnLayout>()!.Alignment = new(edge, 1);
            column.Get<ColumnLayout>()!.StretchesChildren = false;
            return column;
        }

        void Fill(SceneObject row, CityPageArea edge)
        {
            foreach (var part in edge == CityPageArea.Corner ? parts[edge].Reverse() : parts[edge])
            {
                var before = row.Children.Count;
                part.Build(row);
                foreach (var button in row.Children.Skip(before).ToArray())
                    arrivals.Add(button, part.IsOpen, part.Lesson);
            }
        }
    }
}
