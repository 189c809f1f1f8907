namespace Vantor.RepairShop;

partial class RepairPageResultController
{
    public static RepairPageResultController Build(SceneObject parent, RepairShopController controller)
    {
        var root = parent.AddChild("result").FillParent();
        return root.Add<RepairPageResultController>(view =>
        {
            view.repairShopController = controller;
            GroupTransition shown;
            (shown, view.itemCard) = root.AddResultWindow(view.Close, view.BuildResultDetails, window =>
            {
                view.normalBackgroundGlow = Glow(window, Theme.GoldLight);
                view.brokenBackgroundGlow = Glow(window, Colour.FromHex("8C6A6A"));
            });
            view.page = root.Add<UIPage>(page => page.transitions = [shown]);
            view.page.onEnterPage.Add(view.OnEnterPage);
        });

        static SceneObject Glow(SceneObject window, Colour colour)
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
        var balloon = column.AddCard(Theme.PaperEdge, new(WorkshopResultPageFactory.ColumnWidth, 130), name: "balloon");
        speaker = balloon.AddCharacter(CharacterType.EDGAR, size: 120, framing: CharacterSize.HALF);
        speaker.PinAt(Anchor.BottomLeft, size: new(120), offset: new(Theme.SpacingXS, 6));
        balloonText = balloon.AddEmptyText(Theme.Body with { FontSize = 20, LineHeightFactor = 1.25f });
        balloonText.FillParent(Theme.SpacingM);
        balloonText.Rect.OffsetMin = new(140, Theme.SpacingM);
        collectItemButton = column.AddCollectButton(new(TextTables.RepairShop, collectButtonLocaleKey), () => CollectItem(false).Forget());
        costRepairItemButton = column.AddCostButton("", width: WorkshopResultPageFactory.ColumnWidth, style: ButtonStyle.Primary, name: "save");

        // the button takes no taps for a moment, because the player may still be tapping to open the machine faster
        costRepairItemButton.buttonUI.AddAccidentalTapGuard();
        removeItemButton = column.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.RepairShop, removeButtonLocaleKey),
            static () => Send(new TriggerOpenPopup(ThrowAwayPopupName)), WorkshopResultPageFactory.ColumnWidth);
    }
}
