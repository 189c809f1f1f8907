namespace Vantor.UI;

/// <summary>Creates the top of the page inside a building: the back button, and a sign with the building's name, its level and the upgrade button.</summary>
public static class RoomHeader
{
    /// <summary>The header's distance from the top of the screen, where the player's balances are. In interface units.</summary>
    public const float Top = 76;

    /// <summary>The height of the header in interface units.</summary>
    public const float Height = 60;

    const float Width = 356;

    /// <summary>Adds a speech bubble and the portrait of a character who works in the building. Returns the bubble's text, which is empty at first.</summary>
    public static Text BuildSpeechBubble(this SceneObject page, CharacterType speaker)
    {
        const float face = 66, width = 470;
        var bubble = page.Child("speech").PinAt(new(0, 1), new(width, 48), new(Theme.SpacingL + Height + Theme.SpacingS + Width + face, -Top - 6));
        // let the bubble catch touches: short messages to the player then wait until it has gone, instead of covering it
        bubble.AddBackground(Theme.Panel with { Radius = 22, Edge = 4, Shadow = 10, ShadowDrop = 4 }).CatchesTouches = true;
        bubble.Portrait(speaker, size: face).Object.PinAt(new(0, 0.5f), new(face), new(-face + 10, 2));
        var text = bubble.Text("", Theme.Body with { Size = 17, MinSize = 11 });
        text.Object.FillParent();
        text.Rect.OffsetMin = new(Theme.SpacingL, 6);
        text.Rect.OffsetMax = new(-Theme.SpacingS, -2);
        return text;
    }

    /// <summary>Adds the back button, and the sign with the building's name, its level and the upgrade button.</summary>
    public static void BuildHeader(this BaseUpgradeBuildingMenu menu, SceneObject page, LocalizedText name)
    {
        var back = page.IconButton(ButtonStyle.Go, "back", () => menu.Close(), Height, "leave");
        back.Object.PinAt(new(0, 1), new(Height), new(Theme.SpacingL, -Top)).Add<BackButtonUI>(backButton => backButton.button = back);
        back.Object.Add<TagIgnoreDisableComponent>();
        var sign = page.Child("sign").PinAt(new(0, 1), new(Width, Height), new(Theme.SpacingL + Height + Theme.SpacingS, -Top));
        sign.AddBackground(Theme.Pill with { Radius = 18 });
        var title = sign.Text(name, Theme.TextOnGlass with { Size = 24, MinSize = 13, Align = TextAlign.Left });
        title.Object.PinAt(new(0, 0.5f), new(Width - 150, 30), new(Theme.SpacingM, 9));
        menu.levelText = sign.Text("", Theme.TextOnGlass with { Size = 14, Align = TextAlign.Left });
        menu.levelText.Object.PinAt(new(0, 0.5f), new(Width - 150, 18), new(Theme.SpacingM, -16));
        menu.BuildUpgradeButton(sign, 132, Theme.SpacingXS);
    }

    /// <summary>Adds the button that opens the building's upgrade. At the highest level, a button that opens the list of benefits takes its place.</summary>
    /// <param name="rightMargin">The distance between the button and the right end of the sign.</param>
    public static void BuildUpgradeButton(this BaseUpgradeBuildingMenu menu, SceneObject sign, float width, float rightMargin)
    {
        menu.upgradeButton = Button(ButtonStyle.Go, new(Texts.Base, "upgrade_button"), menu.OpenUpgradeView);
        menu.benefitsButton = Button(ButtonStyle.See, CityPanels.CityText("benefits_title"), menu.OpenBenefitView);

        SceneObject Button(ButtonStyle style, LocalizedText label, Action action) =>
            sign.ActionButton(style, label, action, width, Theme.MinTouchSize).Object.PinAt(new(1, 0.5f), new(width, Theme.MinTouchSize), new(-rightMargin, 0));
    }
}
