namespace Vantor.RepairShop;

partial class RepairPageResultController
{
    public static RepairPageResultController Build(SceneObject parent, RepairShopController controller)
    {
        var root = parent.AddChild("result").FillParent();
        return root.Add<RepairPageResultController>(view =>
        {
            view.repairShopController = controller;
            var (windowTransition, itemCard) = root.AddResultWindow(
                onLeave: view.Close, buildColumn: view.BuildResultDetails, buildBackground: view.BuildBackgroundGlows);
            view.itemCard = itemCard;
            view.page = root.Add<UIPage>(page => page.transitions = [windowTransition]);
            view.page.onEnterPage.Add(view.OnEnterPage);
        });
    }

    /// <summary>Builds one background for a successful and one for a failed repair.</summary>
    void BuildBackgroundGlows(SceneObject window)
    {
        normalBackgroundGlow = AddGlow(Theme.GoldLight);
        brokenBackgroundGlow = AddGlow(Colour.FromHex("8C6A6A"));

        SceneObject AddGlow(Colour colour)
        {
            var glow = window.AddChild("glow").FillParent();
            glow.AddLightRays(colour);
            return glow;
        }
    }

    void BuildResultDetails(SceneObject column)
    {
        normalTxt = column.AddResultTitle(new(TextTables.WorkshopsTableName, "repair_success")).Object;
        brokenTxt = column.AddResultTitle(new(TextTables.WorkshopsTableName, "repair_failure")).Object;
        BuildSpeechBalloon(column);
        BuildButtons(column);
    }

    void BuildSpeechBalloon(SceneObject column)
    {
        var balloon = column.AddCard(Theme.PaperEdge, new(WorkshopResultPageFactory.ColumnWidth, 130), name: "balloon");
        speaker = balloon.AddCharacter(CharacterType.EDGAR, size: 120, framing: CharacterSize.HALF);
        speaker.PinAt(Anchor.BottomLeft, size: new(120), offset: new(Theme.SpacingXS, 6));

        // the text fills the balloon to the right of the character
        const float textLeft = 140;
        balloonText = balloon.AddEmptyText(Theme.Body with { FontSize = 20, LineHeightFactor = 1.25f });
        balloonText.FillParent(Theme.SpacingM);
        balloonText.Rect.OffsetMin = new(textLeft, Theme.SpacingM);
    }

    /// <summary>Builds the button that collects a repaired item, and the two for a broken item: to pay for keeping it, or to throw it away.</summary>
    void BuildButtons(SceneObject column)
    {
        collectItemButton = column.AddCollectButton(new(TextTables.RepairShop, collectButtonLocaleKey), () => CollectItem(payToCollect: false).Forget());
        BuildKeepButton(column);
        removeItemButton = column.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.RepairShop, removeButtonLocaleKey),
            static () => Send(new TriggerOpenPopup(ThrowAwayPopupName)), WorkshopResultPageFactory.ColumnWidth);
    }

    /// <summary>Builds the button that pays for keeping a broken item. <see cref="FillKeepButton"/> sets its text, price and action.</summary>
    void BuildKeepButton(SceneObject column)
    {
        costRepairItemButton = column.AddCostButton("", width: WorkshopResultPageFactory.ColumnWidth, style: ButtonStyle.Primary, name: "save");

        // the button takes no taps for a moment, because the player may still be tapping to open the machine faster
        costRepairItemButton.buttonUI.AddAccidentalTapGuard();
    }
}
