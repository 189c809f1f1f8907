namespace Vantor;

/// <summary>Builds the parts of building menus.</summary>
public static class BuildingMenuParts
{
    const float Disc = 78, HangingFrom = 212;

    public const float SidePanelWidth = 450;

    /// <summary>Width of the content in a side panel.</summary>
    public static readonly float SidePanelContentWidth = PanelFactory.GetContentWidth(SidePanelWidth);

    /// <summary>Where a building appears on the screen beside a side panel, as shares of the screen's width and height.</summary>
    public static readonly Vector2 PositionBesidePanel = new(0.31f, 0.46f);

    /// <summary>Adds a round button with its name below.</summary>
    public static SceneObject RadialMenuButton(this SceneObject ring, ButtonStyle style, string icon, LocalizedText label, Action action)
    {
        var slot = ring.Child(label.key);
        slot.Rect!.PlaceAt(new(0.5f), new(Disc));
        var button = slot.PressableBox(Theme.GetButtonStyle(style).Box with { Radius = Disc / 2, Border = 3, BorderColour = Colour.White }, action, icon,
            face => face.Icon(icon).Object.PinAt(new(0.5f), new(Disc * 0.5f))).AddClickSound();
        button.Object.FillParent();
        slot.Text(label, Theme.TextOnPicture with { Size = 17, MinSize = 13, Wraps = false }).Object.PinAt(new(0.5f, 0), new(Disc + 30, 24), new(0, -26));
        return slot;
    }

    /// <summary>Adds a panel at the right of the screen, so that the building or lot appears at the left.</summary>
    /// <param name="hangs">Whether the top of the panel stays in place when the panel's height changes.</param>
    /// <param name="closesOutside">Whether a tap beside the panel closes it. If not, the city can be tapped there.</param>
    public static BaseTransition SidePanel(this SceneObject home, Action<SceneObject> build, Action close, bool hangs = false, bool closesOutside = true)
    {
        var window = home.Child("window").FillParent();
        if (closesOutside)
            CloseOnCityTap(window, close);
        var panel = window.Panel("", build, SidePanelWidth, close: close);
        panel.Rect!.PlaceAt(new(1, 0.5f), new(SidePanelWidth, 200), new(-Theme.SpacingXL, -Theme.SpacingL));
        if (hangs)
            (panel.Rect.Pivot, panel.Rect.AnchoredPosition) = (Vector2.One, new(-Theme.SpacingXL, HangingFrom));
        return home.AddWindowTransition(window, panel).AddSounds();
    }

    /// <summary>Adds an invisible button that covers the city below the top bar and closes the menu.</summary>
    public static Button CloseOnCityTap(SceneObject window, Action close)
    {
        var ground = window.Child("close").FillParent();
        ground.Rect!.OffsetMax = new(0, -RadialMenuLayout.TopBarHeight);
        ground.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return OutsideTapCloser.AddTo(ground, close);
    }

    /// <summary>Adds a line of text below the top bar that tells what the camera shows.</summary>
    public static Text TopLabel(this SceneObject home, LocalizedText? words = null, string name = "sign")
    {
        var sign = home.Child(name);
        sign.Rect!.PlaceAt(new(0.5f, 1), new(420, 54), new(0, -96));
        sign.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        var text = sign.Text("", Theme.TextOnGlass with { Size = 22 });
        text.Object.FillParent(Theme.SpacingS);
        return words is { } source ? text.Localized(source) : text;
    }

    /// <summary>Adds arrows at both sides of the screen, which are hidden at first.</summary>
    /// <param name="go">Called on a tap, with true for the left arrow and false for the right one.</param>
    /// <param name="beside">Width of the panel at the right edge; 0 if there is none.</param>
    public static SceneObject PreviousNextArrows(this SceneObject home, Action<bool> go, float beside = 0)
    {
        var arrows = home.Child("arrows").FillParent();
        Arrow("left", new(0, 0.5f), Theme.SpacingXL, getBefore: true);
        Arrow("right", new(1, 0.5f), -Theme.SpacingXL - beside, getBefore: false);
        arrows.SetActive(false);
        return arrows;

        void Arrow(string icon, Vector2 side, float offset, bool getBefore) =>
            arrows.IconButton(ButtonStyle.See, icon, () => go(getBefore), 64).Object.PinAt(side, new(64), new(offset, 0));
    }

    /// <summary>Adds the picture of a building.</summary>
    public static Image BuildingPicture(this SceneObject parent, Picture? picture = null) => parent.Emblem(picture, 148);

    /// <summary>Adds a picture that shows the building for which the panel is opened.</summary>
    public static BuildingIconView BuildingIcon(this SceneObject parent)
    {
        var picture = parent.BuildingPicture();
        return picture.Object.Add<BuildingIconView>(emblem => emblem.picture = picture);
    }

    /// <summary>Adds a row that shows an unmet requirement in the place of a price.</summary>
    public static UnmetRequirementView UnmetRequirement(this SceneObject parent, Action go)
    {
        var group = parent.Row(null, Theme.SpacingS, new Insets(Theme.SpacingS), "requirement").SetSize(height: Theme.ButtonHeight);
        group.Add<BoxGraphic>(static shape => shape.Style = Theme.Well);
        group.Get<RowLayout>()!.StretchesChildren = false;
        group.Get<RowLayout>()!.Alignment = new(0, 0.5f);
        group.Icon("lock", 32);
        var text = group.Text("", Theme.CardName with { Size = 17, Align = TextAlign.Left });
        text.Object.SetSize(grow: 1);
        var button = group.ActionButton(ButtonStyle.See, CityPanels.CityText("go_there"), go, width: 120, height: Theme.MinTouchSize);
        return group.Add<UnmetRequirementView>(one =>
        {
            one.text = text;
            one.goButton = button;
            one.transition = FadingPart(group);
        });
    }

    /// <summary>Makes a part fade in and out. Hidden parts take no space, so that several parts can share one place.</summary>
    public static BaseTransition FadingPart(SceneObject part)
    {
        var fade = part.Add<CanvasGroupTransition>(static one =>
        {
            one.disableGOWhenDone = true;
            one.movementTime = 0.12f;
        });
        fade.SetState(false);
        return fade;
    }

    /// <summary>Makes a part of a page visible only while the page with this name is open.</summary>
    public static UIPage SubPage(SceneObject part, string name)
    {
        var coming = FadingPart(part);
        return part.Add<UIPage>(page =>
        {
            page.showOn = [name];
            page.transitions = [coming];
        });
    }
}
