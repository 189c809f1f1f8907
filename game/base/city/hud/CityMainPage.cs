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
    /// <param name="isFeatureUnlocked">Returns whether the player can already use the feature. The button stays hidden until this is true. Null shows it after
    /// the first tutorials.</param>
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
        fade.SetTransitionOff();

        // this component shows new buttons one after another
        var revealer = root.Add<CityPageButtonRevealer>();

        // the areas of the page, with the buttons that features have registered for them
        var left = AddEdgeColumn(root, "left", anchorX: 0, distanceFromEdge: Theme.SpacingM);
        var right = AddEdgeColumn(root, "right", anchorX: 1, distanceFromEdge: -Theme.SpacingM);
        var corner = AddCornerRow(root);
        var offers = AddOffersRow(root);
        AddButtons(left, CityPageArea.LeftEdge, revealer);
        AddButtons(right, CityPageArea.RightEdge, revealer);
        AddButtons(corner, CityPageArea.LowerRightCorner, revealer);
        AddButtons(offers.AddColumn(spacing: Theme.SpacingXS, name: "long-term offers"), CityPageArea.LongTermOffers, revealer);
        AddButtons(offers.AddColumn(spacing: Theme.SpacingXS, name: "short-term offers"), CityPageArea.ShortTermOffers, revealer);
        offers.Add<OfferColumnSorter>();

        root.Add<CityButtonBadgeHighlighter>();
        HideSignsUnderButtons(left, right, corner);
        CityBuildingTipsNotificationTriggerComponent.Build(root);

        var page = root.Add<UIPage>(uiPage => uiPage.transitions = [fade]);
        page.onEnterPage.Add(ReturnFromMap);
        return page;
    }

    /// <summary>Adds a column for buttons along the left or right edge of the screen, below the top bar.</summary>
    /// <param name="anchorX">0 for the left edge, 1 for the right one.</param>
    static SceneObject AddEdgeColumn(SceneObject root, string name, float anchorX, float distanceFromEdge)
    {
        var lowerCorner = new Vector2(anchorX, 0);
        var upperCorner = new Vector2(anchorX, 1);

        // the column is as high as the screen without the top bar, and its buttons begin at the top
        var column = root.AddColumn(spacing: Theme.SpacingS, name: name);
        column.Rect!.AnchorMin = lowerCorner;
        column.Rect.AnchorMax = upperCorner;
        column.Rect.Pivot = upperCorner;
        column.Rect.SizeDelta = new(ColumnWidth, -TopBarHeight);
        column.Rect.AnchoredPosition = new(distanceFromEdge, -TopBarHeight);
        column.AlignChildren(upperCorner);
        return column;
    }

    static SceneObject AddCornerRow(SceneObject root)
    {
        var row = root.AddRow(spacing: Theme.SpacingS, name: "corner")
            .PinAt(Anchor.BottomRight, size: new(640, 96), offset: new(-Theme.SpacingM, Theme.SpacingM));
        row.AlignChildren(Anchor.BottomRight);
        return row;
    }

    static SceneObject AddOffersRow(SceneObject root)
    {
        // limit the height, so that the offers don't reach the buttons at the left edge above them
        var row = root.AddRow(spacing: Theme.SpacingS, name: "offers")
            .PinAt(Anchor.BottomLeft, size: new(240, 220), offset: new(Theme.SpacingM, Theme.SpacingM));
        row.AlignChildren(Anchor.BottomLeft);
        return row;
    }

    /// <summary>Adds the buttons that features have registered for one area. Each is hidden until the player can use it.</summary>
    static void AddButtons(SceneObject rowOrColumn, CityPageArea area, CityPageButtonRevealer revealer)
    {
        var registeredButtons = rowOrColumn.World.GetSingleton<PageButtonList>();
        PageButton[] pageButtons = [.. registeredButtons.Where(button => button.Area == area).OrderBy(static button => button.Order)];

        // a row is filled from left to right, but in this corner the first button is the rightmost one
        if (area == CityPageArea.LowerRightCorner)
            Array.Reverse(pageButtons);

        foreach (var pageButton in pageButtons)
        {
            // a feature can add several buttons at once
            var previousButtonCount = rowOrColumn.Children.Count;
            pageButton.Build(rowOrColumn);
            foreach (var button in rowOrColumn.Children.Skip(previousButtonCount).ToArray())
                revealer.HideButtonUntilUnlocked(button, pageButton.IsUnlocked, pageButton.Tutorial);
        }
    }

    /// <summary>Hides the floating signs of buildings where they would be behind the buttons of these rows and columns.</summary>
    static void HideSignsUnderButtons(params SceneObject[] rowsAndColumns)
    {
        Button[] buttons = [.. rowsAndColumns.SelectMany(static rowOrColumn => rowOrColumn.GetAllInBranch<Button>(withInactive: true))];
        FloatingSignCanvas.HideSignsUnderButtons(rowsAndColumns[0].World, isCovered: IsNearAnyButton);

        bool IsNearAnyButton(Vector2 pixel)
        {
            foreach (var button in buttons)
                if (button is { IsDestroyed: false, Object.IsActiveInHierarchy: true } && IsNearButton(pixel, button))
                    return true;
            return false;
        }
    }

    static bool IsNearButton(Vector2 pixel, Button button)
    {
        var margin = SignMargin * button.Object.WorldScale.X;
        return button.Rect.WorldBounds.Grow(margin).Contains(pixel);
    }

    sealed record PageButton(CityPageArea Area, int Order, Action<SceneObject> Build, Func<SceneObject, bool>? IsUnlocked, TutorialStageType Tutorial);

    sealed class PageButtonList : List<PageButton>;
}
