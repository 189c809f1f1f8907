namespace Vantor.UI;

/// <summary>The popup that asks whether the car should really leave, although some items are left behind.</summary>
static class LeaveItemsBehindPopup
{
    public const string PageName = "IN_HAUL_CONFIRMATION";

    const int MaxItems = 5;
    const float ItemSize = 80;

    public static UIPage Build(SceneObject canvas)
    {
        Text question = null!;
        ItemPictureRow itemStrip = null!;
        var page = canvas.AddChild("haul_confirmation").FillParent().AddDialog(new(TextTables.Haul, "haul_confirmation_title"), panel =>
        {
            question = panel.AddPopupMessage();
            itemStrip = ItemPictureRow.Build(panel, MaxItems, ItemSize);
            panel.AddRow(static row =>
            {
                row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Haul, "back_to_car"), Close);
                // the Enter key doesn't press this button. Otherwise a player who presses Enter twice would also sell the items on the next page by accident
                row.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Haul, "leave_it"), static () =>
                {
                    Close();
                    Controller?.FinishHaul();
                }, name: "confirm");
            });
        }, close: Close).ConvertToPage(PageName);
        page.onEnterPage.Add(() =>
        {
            if (Controller is not { } controller)
                return;
            question.Localize(controller.LeaveQuestionText);
            itemStrip.ShowItems(controller.ItemsToAskAbout);
        });
        return page;
    }

    static HaulController? Controller => World.Current.Scenes.Find<HaulController>();

    static void Close() => Send(new TriggerClosePopup());
}
