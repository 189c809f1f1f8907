namespace Vantor.UI;

/// <summary>Creates the top of the page inside a building: the back button, and a sign with the building's name, its level and the upgrade button.</summary>
public static class RoomHeaderFactory
{
    /// <summary>The header's distance from the top of the screen, where the player's balances are. In interface units.</summary>
    public const float HeaderDistanceFromTop = 76;

    /// <summary>The height of the header in interface units.</summary>
    public const float HeaderHeight = 60;

    const float SignWidth = 356, UpgradeButtonWidth = 132;

    /// <summary>The distance from the left edge of the screen to the sign, which stands to the right of the back button.</summary>
    const float SignDistanceFromLeft = Theme.SpacingL + HeaderHeight + Theme.SpacingS;

    /// <summary>Adds a speech balloon and the portrait of a character who works in the building. Returns the balloon's text, which is empty at first.</summary>
    public static Text AddWorkerSpeechBalloon(this SceneObject page, CharacterType speaker)
    {
        const float balloonWidth = 470, balloonHeight = 48, portraitSize = 66;

        // from the left to the right: the sign with the building's name, the portrait, and the balloon
        const float distanceFromLeft = SignDistanceFromLeft + SignWidth + portraitSize;
        const float distanceFromTop = HeaderDistanceFromTop + (HeaderHeight - balloonHeight) / 2;
        var balloon = page.AddChild("speech")
            .PinAt(Anchor.TopLeft, size: new(balloonWidth, balloonHeight), offset: new(distanceFromLeft, -distanceFromTop));

        // toasts avoid all objects that catch touches, so they don't cover the balloon
        var background = balloon.AddBackground(Theme.Panel with { CornerRadius = 22, EdgeHeight = 4, ShadowWidth = 10, ShadowOffset = 4 });
        background.CatchesTouches = true;

        // the portrait covers the left end of the balloon a little
        const float overlap = 10;
        var portrait = balloon.AddRoundPortrait(speaker, size: portraitSize);
        portrait.PinAt(Anchor.Left, size: new(portraitSize), offset: new(overlap - portraitSize, 2));

        // the text has a wider margin on the left, where the portrait covers the balloon
        var text = balloon.AddEmptyText(Theme.Body with { FontSize = 17, MinFontSize = 11 });
        text.FillParent();
        text.Rect.OffsetMin = new(Theme.SpacingL, 6);
        text.Rect.OffsetMax = new(-Theme.SpacingS, -2);
        return text;
    }

    /// <summary>Adds the back button, and the sign with the building's name, its level and the upgrade button.</summary>
    public static void AddHeader(this BaseUpgradeBuildingMenu menu, SceneObject page, LocalizedText buildingName)
    {
        AddBackButton(menu, page);
        AddSign(menu, page, buildingName);
    }

    static void AddBackButton(BaseUpgradeBuildingMenu menu, SceneObject page)
    {
        var back = page.AddIconButton(ButtonStyle.Accent, "back", () => menu.Close(), HeaderHeight, "leave");
        back.Object.PinAt(Anchor.TopLeft, new(HeaderHeight), new(Theme.SpacingL, -HeaderDistanceFromTop))
            .Add<BackButtonUI>(backButton => backButton.button = back);
        back.Object.Add<TagIgnoreDisableComponent>();
    }

    /// <summary>Adds the sign beside the back button. The menu fills in the building's level later.</summary>
    static void AddSign(BaseUpgradeBuildingMenu menu, SceneObject page, LocalizedText buildingName)
    {
        var sign = page.AddChild("sign")
            .PinAt(Anchor.TopLeft, size: new(SignWidth, HeaderHeight), offset: new(SignDistanceFromLeft, -HeaderDistanceFromTop));
        sign.AddBackground(Theme.Pill with { CornerRadius = 18 });

        // the building's name stands above its level, and the upgrade button to the right of both
        const float textWidth = SignWidth - 150;
        var name = sign.AddText(buildingName, Theme.TextOnGlass with { FontSize = 24, MinFontSize = 13, Align = TextAlign.Left });
        name.PinAt(Anchor.Left, size: new(textWidth, 30), offset: new(Theme.SpacingM, 9));
        menu.levelText = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 14, Align = TextAlign.Left });
        menu.levelText.PinAt(Anchor.Left, size: new(textWidth, 18), offset: new(Theme.SpacingM, -16));
        menu.AddUpgradeButton(sign, UpgradeButtonWidth, rightMargin: Theme.SpacingXS);
    }

    /// <summary>Adds the button that opens the building's upgrade. At the highest level, a button that opens the list of benefits takes its place.</summary>
    /// <param name="rightMargin">The distance between the button and the right end of the sign.</param>
    public static void AddUpgradeButton(this BaseUpgradeBuildingMenu menu, SceneObject headerSignboard, float buttonWidth, float rightMargin)
    {
        menu.upgradeButton = AddButton(ButtonStyle.Accent, new(TextTables.Common, "upgrade_button"), menu.OpenUpgradeView);
        menu.benefitsButton = AddButton(ButtonStyle.Navigation, CityPanelFactory.GetCityText("benefits_title"), menu.OpenBenefitView);

        // both buttons have the same place, because only one of them is visible at a time
        SceneObject AddButton(ButtonStyle style, LocalizedText label, Action action) =>
            headerSignboard.AddActionButton(style, label, action, buttonWidth, Theme.MinTouchSize).Object
                .PinAt(Anchor.Right, size: new(buttonWidth, Theme.MinTouchSize), offset: new(-rightMargin, 0));
    }
}
