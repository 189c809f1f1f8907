namespace Vantor;

/// <summary>Builds the page that the player sees in the city. Features add their buttons to its edges.</summary>
public static class CityMainPage
{
    const float TopBarHeight = 92, ColumnWidth = 96, SignMargin = 14;

    /// <summary>Adds a feature's button to the city's page.</summary>
    /// <param name="positionInArea">
    /// The position among the buttons of the same area, from top to bottom. In the lower right corner, the lowest number is nearest to the edge of the screen.
    /// </param>
    /// <param name="buildButton">Creates the button in the given column or row.</param>
    /// <param name="isFeatureUnlocked">Returns whether the player can already use the feature.
    /// The button stays hidden until this is true.
    /// Null shows it after the first tutorials.</param>
    /// <param name="tutorial">The tutorial in which the button appears, because it explains the button.</param>
    public static void AddButton(World world, CityPageArea area, int positionInArea, Action<SceneObject> buildButton,
        Func<SceneObject, bool>? isFeatureUnlocked = null, TutorialStageType tutorial = TutorialStageType.None)
    {
        var buttons = world.GetSingleton<PageButtonList>();
        // features add their buttons again when the game restarts, so remove the old ones
        buttons.RemoveAll(button => button.Build.Method == buildButton.Method);
        buttons.Add(new(area, positionInArea, buildButton, isFeatureUnlocked, tutorial));
    }

    /// <summary>Switches from the map's camera to the city's one. Needed if the player opens the city's page from the map.</summary>
    static void ReturnFromMap()
    {
        if (GameData.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera == MyCameraType.MAP)
            HelperCore.ChangeCamera(MyCameraType.CITY);
    }

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("city page").FillParent();
        var fade = root.Add<CanvasGroupTransition>();
        fade.SetState(false);
        var buttonsByArea = root.World.GetSingleton<PageButtonList>()
            .OrderBy(static pageButton => pageButton.Order).ToLookup(static pageButton => pageButton.Area);
        var revealer = root.Add<CityPageButtonRevealer>();
        var left = Side("left", 0);
        var right = Side("right", 1);
        var corner = root.AddRow(spacing: Theme.SpacingS, name: "corner").PinAt(Anchor.BottomRight, new(640, 96), new(-Theme.SpacingM, Theme.SpacingM));
        corner.AlignChildren(Anchor.BottomRight);

        // limit the height, so that the offers don't reach the buttons at the left edge above them
        var offers = root.AddRow(spacing: Theme.SpacingS, name: "offers")
            .PinAt(Anchor.BottomLeft, size: new(240, 220), offset: new(Theme.SpacingM, Theme.SpacingM));
        offers.AlignChildren(Anchor.BottomLeft);
        Fill(left, CityPageArea.LeftEdge);
        Fill(right, CityPageArea.RightEdge);
        Fill(corner, CityPageArea.LowerRightCorner);
        Fill(offers.AddColumn(spacing: Theme.SpacingXS, name: "guests"), CityPageArea.LongTermOffers);
        Fill(offers.AddColumn(spacing: Theme.SpacingXS, name: "goods"), CityPageArea.ShortTermOffers);
        root.Add<CityButtonBadgeHighlighter>();
        Button[] buttons = [.. left.GetAllInBranch<Button>(withInactive: true), .. right.GetAllInBranch<Button>(withInactive: true),
            .. corner.GetAllInBranch<Button>(withInactive: true)];
        FloatingSignCanvas.HideSignsUnderButtons(root.World, pixel =>
        {
            foreach (var button in buttons)
                if (button is { IsDestroyed: false, Object.IsActiveInHierarchy: true }
                    && button.Rect.WorldBounds.Grow(SignMargin * button.Object.WorldScale.X).Contains(pixel))
                    return true;
            return false;
        });
        CityBuildingTipsNotificationTriggerComponent.Build(root);
        var main = root.Add<UIPage>(page => page.transitions = [fade]);
        main.onEnterPage.Add(ReturnFromMap);
        return main;

        SceneObject Side(string name, float edge)
        {
            var column = root.AddColumn(spacing: Theme.SpacingS, name: name);
            column.Rect!.AnchorMin = new(edge, 0);
            column.Rect.AnchorMax = new(edge, 1);
            column.Rect.Pivot = new(edge, 1);
            column.Rect.SizeDelta = new(ColumnWidth, -TopBarHeight);
            column.Rect.AnchoredPosition = new(edge == 0 ? Theme.SpacingM : -Theme.SpacingM, -TopBarHeight);
            column.AlignChildren(new(edge, 1));
            return column;
        }

        void Fill(SceneObject row, CityPageArea area)
        {
            foreach (var pageButton in area == CityPageArea.LowerRightCorner ? buttonsByArea[area].Reverse() : buttonsByArea[area])
            {
                var before = row.Children.Count;
                pageButton.Build(row);
                foreach (var button in row.Children.Skip(before).ToArray())
                    revealer.HideButtonUntilUnlocked(button, pageButton.IsUnlocked, pageButton.Tutorial);
            }
        }
    }

    sealed record PageButton(CityPageArea Area, int Order, Action<SceneObject> Build, Func<SceneObject, bool>? IsUnlocked, TutorialStageType Tutorial);

    sealed class PageButtonList : List<PageButton>;
}
