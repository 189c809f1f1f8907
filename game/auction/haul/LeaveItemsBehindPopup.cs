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
        ItemPictureRow itemPictures = null!;
        var root = canvas.AddChild("haul_confirmation").FillParent();
        var page = root.AddDialog(new(TextTables.Haul, "haul_confirmation_title"), BuildContent, close: Close).ConvertToPage(PageName);
        page.onEnterPage.Add(FillView);
        return page;

        void BuildContent(SceneObject panel)
        {
            question = panel.AddPopupMessage();
            itemPictures = ItemPictureRow.Build(panel, MaxItems, ItemSize);
            panel.AddRow(AddButtons);
        }

        void FillView()
        {
            var controller = FindHaulController();
            if (controller is null)
                return;

            question.Localize(controller.LeaveQuestionText);
            itemPictures.ShowItems(controller.ItemsToAskAbout);
        }
    }

    static void AddButtons(SceneObject row)
    {
        row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Haul, "back_to_car"), Close);

        // the Enter key doesn't press this button. Otherwise a player who presses Enter twice would also sell the items on the next page by accident
        row.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Haul, "leave_it"), Leave, name: "confirm");
    }

    static void Leave()
    {
        Close();
        FindHaulController()?.FinishHaul();
    }

    static HaulController? FindHaulController() => World.Current.Scenes.Find<HaulController>();

    static void Close() => Send(new TriggerClosePopup());
}
