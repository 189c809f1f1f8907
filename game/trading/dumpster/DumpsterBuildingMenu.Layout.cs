namespace Vantor.UI;

partial class DumpsterBuildingMenu
{
    const float BottomMargin = 24, PriceButtonWidth = 250;

    public static DumpsterBuildingMenu Build(SceneObject canvas, DumpsterRoom room)
    {
        var root = canvas.AddChild("dumpster").FillParent();
        return root.Add<DumpsterBuildingMenu>(menu =>
        {
            menu.room = room;
            var page = root.AddChild("page").FillParent();
            menu.dumpsters = Array.ConvertAll(room.bins, bin => DumpsterUIEntry.Build(page, bin));
            menu.AddHeader(page, new(TextTables.Buildings, "dumpster_building_name"));
            menu.BuildPriceButtons(page);
            menu.newDayTimer = root.Add<TimerUI>();
            menu.BuildCountdownToNextDay(page);
            menu.BuildChooseBinHint(page);

            var pageTransition = page.AddFadeTransition();
            root.Add<RoomPage>(roomPage => roomPage.transitions = [pageTransition]);
        });
    }

    /// <summary>Builds the countdown that is shown when the player can't open another bin today.</summary>
    void BuildCountdownToNextDay(SceneObject page)
    {
        const float timerWidth = 130;
        var sign = AddSign(page, "tomorrow", width: 470);
        sign.AddText(new LocalizedText(DumpsterFeature.DumpsterTableName, "fresh_trash"), Theme.TextOnGlass)
            .PinAt(Anchor.Left, size: new(300, 36), offset: new(Theme.SpacingM, 0));
        txtNextAvailable = sign.AddTimer(timerWidth, isOnDarkBackground: true);
        txtNextAvailable.PinAt(Anchor.Right, size: new(timerWidth, 36), offset: new(-Theme.SpacingXS, 0));

        // the countdown goes on while the sign is hidden
        txtNextAvailable.stopOnDisable = false;
        waitForNextContent = sign.AddFadeTransition();
    }

    void BuildChooseBinHint(SceneObject page)
    {
        var sign = AddSign(page, "choose", width: 380);
        sign.AddText(new LocalizedText(DumpsterFeature.DumpsterTableName, "choose_bin"), Theme.TextOnGlass).FillParent(Theme.SpacingXS);
        chooseBinHint = sign.AddScaleTransition();
    }

    /// <summary>Builds the buttons with which the player pays for the next bin: with coins, with gems, or by watching an ad.</summary>
    void BuildPriceButtons(SceneObject page)
    {
        var row = page.AddRow(spacing: Theme.SpacingM, name: "prices")
            .PinAt(Anchor.Bottom, size: new(3 * PriceButtonWidth, Theme.ButtonHeight + 10), offset: new(0, BottomMargin));
        row.AlignChildren(Anchor.Centre);

        // the texts and prices are set later
        scCostButton = row.AddCostButton("", width: PriceButtonWidth, name: "dig for coins");
        hcCostButton = row.AddCostButton("", width: PriceButtonWidth, style: ButtonStyle.Navigation, name: "dig for gems");
        adButton = row.AddAdButton("", AD_LOCATION, width: PriceButtonWidth);

        // shows or hides all three buttons together
        availableContent = row.AddFadeTransition();
    }

    static SceneObject AddSign(SceneObject page, string name, float width)
    {
        var sign = page.AddChild(name).PinAt(Anchor.Bottom, size: new(width, 52), offset: new(0, BottomMargin));
        sign.AddBackground(Theme.Pill);
        return sign;
    }
}
