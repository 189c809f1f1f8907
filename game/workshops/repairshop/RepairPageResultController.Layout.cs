namespace Vantor.RepairShop;

partial class RepairPageResultController
{
    public static RepairPageResultController Build(SceneObject parent, RepairShopController controller)
    {
        var root = parent.Child("result").FillParent();
        return root.Add<RepairPageResultController>(view =>
        {
            view.repairShopController = controller;
            GroupTransition shown;
            (shown, view.itemCard) = root.ResultWindow(view.Close, view.BuildChanges, window =>
            {
                view.normalBackgroundGlow = Glow(window, Theme.GoldLight);
                view.brokenBackgroundGlow = Glow(window, Colour.FromHex("8C6A6A"));
            });
            view.page = root.Add<UIPage>(page => page.transitions = [shown]);
            view.page.onEnterPage.Add(view.OnEnterPage);
        });

        static SceneObject Glow(SceneObject window, Colour colour)
        {
            var glow = window.Child("glow").FillParent();
            glow.Rays(colour);
            return glow;
        }
    }

    void BuildChanges(SceneObject column)
    {
        normalTxt = column.ResultTitle(new(Texts.Workshops, "repair_success")).Object;
        brokenTxt = column.ResultTitle(new(Texts.Workshops, "repair_failure")).Object;
        var balloon = column.Card(Theme.PaperEdge, new(ResultPageFactory.Width, 130), name: "balloon");
        speaker = balloon.Person(CharacterType.EDGAR, size: 120, framing: CharacterSize.HALF);
        speaker.Object.PinAt(new(0, 0), new(120), new(Theme.SpacingXS, 6));
        balloonText = balloon.Text("", Theme.Body with { Size = 20, LineHeight = 1.25f });
        balloonText.Object.FillParent(Theme.SpacingM);
        balloonText.Rect.OffsetMin = new(140, Theme.SpacingM);
        collectItemButton = column.CollectButton(new(Texts.RepairShop, collectButtonLocaleKey), () => CollectItem(false).Forget());
        costRepairItemButton = column.CostButton("", width: ResultPageFactory.Width, style: ButtonStyle.Buy, name: "save");
        // the button takes no taps for a moment, because the player may still be tapping to open the machine faster
        costRepairItemButton.buttonUI.AddTapGuard();
        removeItemButton = column.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.RepairShop, removeButtonLocaleKey),
            static () => Send(new TriggerOpenPopup(ThrowAwayConfirmation)), ResultPageFactory.Width);
    }
}
