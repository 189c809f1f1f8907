namespace Vantor;

/// <summary>Creates the parts of menus about buildings, lots and parking spots.</summary>
public static class BuildingMenuPartFactory
{
    const float RoundButtonSize = 78, HangingPanelTop = 212;

    public const float SidePanelWidth = 450;

    /// <summary>The width that a side panel leaves for its content.</summary>
    public static readonly float SidePanelContentWidth = PanelFactory.GetContentWidth(SidePanelWidth);

    /// <summary>The screen position of a building that is shown beside a side panel. (0, 0) is the lower left corner, and (1, 1) the upper right one.</summary>
    public static readonly Vector2 BuildingPositionBesidePanel = new(0.31f, 0.46f);

    /// <summary>The screen position of a building while a panel of <see cref="AddSidePanelWithTransition"/> is open. In a tall window, it's above the panel.
    /// </summary>
    public static Vector2 BuildingPositionNearPanel => World.Current.Ui.IsScreenTall ? new(0.5f, 0.7f) : BuildingPositionBesidePanel;

    /// <summary>Returns how many seconds a panel about a place in the city must wait, so that it has its full size when the camera arrives there.</summary>
    public static float GetPanelDelaySeconds()
    {
        const float panelGrowthSeconds = 0.25f;
        var cameras = World.Current.Cameras;

        // the camera leaves the view of the whole city as soon as the panel's page has opened
        var secondsUntilArrival = cameras.ActiveCamera is CityCamera ? Cameras.LongestFlightSeconds : cameras.RemainingBlendSeconds;
        return MathF.Max(0, secondsUntilArrival - panelGrowthSeconds);
    }

    /// <summary>Adds a round button to a building's menu, with its name below.</summary>
    public static SceneObject AddRadialMenuButton(this SceneObject radialMenu, ButtonStyle style, string icon, LocalizedText label, Action action)
    {
        // this object contains the button, and the name below it
        var slot = radialMenu.AddChild(label.key);
        slot.Rect!.PlaceAtAnchor(Anchor.Centre, new(RoundButtonSize));

        var discStyle = Theme.GetButtonStyle(style).Box with { CornerRadius = RoundButtonSize / 2, BorderWidth = 3, BorderColour = Colour.White };
        var button = slot.AddBoxButton(discStyle, action, name: icon,
            buildContent: face => face.AddIcon(icon).PinAt(Anchor.Centre, size: new(RoundButtonSize * 0.5f)));
        button.AddClickSound();
        button.FillParent();

        const float nameHeight = 24;
        slot.AddText(label, Theme.TextOnPicture with { FontSize = 17, MinFontSize = 13, Wraps = false })
            .PinAt(Anchor.Bottom, size: new(RoundButtonSize + 30, nameHeight), offset: new(0, -nameHeight - 2));
        return slot;
    }

    /// <summary>
    /// Adds a panel at the right edge of the screen, or at the bottom of a tall window. It leaves room for the building or lot, and opens when the camera has
    /// arrived there.
    /// </summary>
    /// <param name="growsDownwards">Whether the panel grows downwards when its content gets higher. If not, it grows in both directions.</param>
    /// <param name="closesOnOutsideTap">Whether a tap outside the panel closes it. If not, the player can tap the city there.</param>
    public static BaseTransition AddSidePanelWithTransition(this SceneObject parent,
        Action<SceneObject> buildContent, Action onClose, bool growsDownwards = false, bool closesOnOutsideTap = true)
    {
        var window = parent.AddChild("window").FillParent();
        if (closesOnOutsideTap)
            AddInvisibleCloseButton(window, onClose);

        var panel = window.AddPanel("", buildContent, SidePanelWidth, close: onClose);
        panel.Rect!.PlaceAtAnchor(Anchor.Right, size: new(SidePanelWidth, 200), offset: new(-Theme.SpacingXL, -Theme.SpacingL));
        if (growsDownwards)
        {
            panel.Rect.Pivot = Vector2.One;
            panel.Rect.AnchoredPosition = new(-Theme.SpacingXL, HangingPanelTop);
        }
        else
            panel.Add<SidePanelPlacement>();

        var transition = parent.AddWindowTransition(window, panel, isPanelOpaque: true).AddWindowSounds();
        ((WindowTransition)transition).getGrowthDelaySeconds = GetPanelDelaySeconds;
        return transition;
    }

    /// <summary>Adds an invisible button that covers the city and closes the menu. The button doesn't cover the bar at the top of the screen.</summary>
    public static Button AddInvisibleCloseButton(SceneObject window, Action onClose)
    {
        var ground = window.AddChild("close").FillParent();
        ground.Rect!.OffsetMax = new(0, -RadialMenuLayout.ScreenTopBarHeight);
        ground.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return OutsideTapCloser.AddTo(ground, onClose);
    }

    /// <summary>Adds a label at the top of the screen that explains what the player sees.</summary>
    /// <param name="content">The label's text. With null, the text is empty until the caller sets it.</param>
    public static (SceneObject Label, Text Text) AddTopLabel(this SceneObject parent, LocalizedText? content = null, string name = "sign")
    {
        var label = parent.AddChild(name);
        label.Rect!.PlaceAtAnchor(Anchor.Top, size: new(420, 54), offset: new(0, -96));
        label.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        var text = label.AddEmptyText(Theme.TextOnGlass with { FontSize = 22 });
        text.FillParent(Theme.SpacingS);
        if (content is { } localizedText)
            text.Localize(localizedText);
        return (label, text);
    }

    /// <summary>Adds an arrow at the left and one at the right of the screen. Both are hidden at first.</summary>
    /// <param name="onTap">Called when the player taps an arrow. The argument is true for the left arrow and false for the right one.</param>
    /// <param name="panelWidth">The width of the panel at the right edge, beside which the right arrow is placed; 0 if there is no panel.</param>
    public static SceneObject AddPreviousNextArrows(this SceneObject parent, Action<bool> onTap, float panelWidth = 0)
    {
        const float arrowSize = 64;
        const bool leftArrow = true, rightArrow = false;
        var arrows = parent.AddChild("arrows").FillParent();
        arrows.AddIconButton(ButtonStyle.Navigation, "left", () => onTap(leftArrow), arrowSize)
            .Object.PinAt(Anchor.Left, size: new(arrowSize), offset: new(Theme.SpacingXL, 0));
        arrows.AddIconButton(ButtonStyle.Navigation, "right", () => onTap(rightArrow), arrowSize)
            .Object.PinAt(Anchor.Right, size: new(arrowSize), offset: new(-Theme.SpacingXL - panelWidth, 0));
        arrows.SetActive(false);
        return arrows;
    }

    /// <summary>Adds a large picture of a building.</summary>
    public static Image AddBuildingPicture(this SceneObject parent, Picture? picture = null) => parent.AddEmblem(picture, size: 148);

    /// <summary>Adds an image that shows the icon of a building. The caller chooses the building afterwards.</summary>
    public static BuildingIconView AddBuildingIcon(this SceneObject parent)
    {
        var picture = parent.AddBuildingPicture();
        return picture.Object.Add<BuildingIconView>(emblem => emblem.iconImage = picture);
    }

    /// <summary>Adds a row that tells the player which requirement isn't met yet. The row takes the place of a price.</summary>
    public static UnmetRequirementView AddUnmetRequirement(this SceneObject parent, Action onGoThere)
    {
        var group = parent.AddRow(spacing: Theme.SpacingS, padding: new Insets(Theme.SpacingS), name: "requirement").SetSize(height: Theme.ButtonHeight);
        group.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        group.CentreChildrenVertically();

        group.AddIcon("lock", 32);
        var text = group.AddEmptyText(Theme.CardName with { FontSize = 17, Align = TextAlign.Left });
        text.Object.SetSize(grow: 1);
        var button = group.AddActionButton(ButtonStyle.Navigation,
            CityPanelFactory.GetCityText("go_there"), onGoThere, width: 120, height: Theme.MinTouchSize);

        return group.Add<UnmetRequirementView>(view =>
        {
            view.text = text;
            view.goButton = button;
            view.transition = AddCollapsingFade(group);
        });
    }

    /// <summary>Adds a transition that fades a part of the menu in and out. While the part is hidden, it takes no space.</summary>
    public static BaseTransition AddCollapsingFade(SceneObject part)
    {
        var fade = part.Add<CanvasGroupTransition>(static transition =>
        {
            transition.disableGOWhenDone = true;
            transition.movementTime = 0.12f;
        });
        fade.SetTransitionOff();
        return fade;
    }

    /// <summary>Makes a part of the menu a page with this name. The part is only visible while this page is open.</summary>
    public static UIPage MakeSubPage(SceneObject part, string name)
    {
        var fade = AddCollapsingFade(part);
        return part.Add<UIPage>(page =>
        {
            page.showOn = [name];
            page.transitions = [fade];
        });
    }
}
