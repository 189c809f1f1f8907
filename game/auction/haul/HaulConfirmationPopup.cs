namespace Vantor.UI;

/// <summary>The popup that asks whether the car should really leave without the other items.</summary>
static class HaulConfirmationPopup
{
    public const string PageName = "IN_HAUL_CONFIRMATION";

    const int MostFinds = 5;
    const float FindSize = 80;

    public static UIPage Build(SceneObject canvas)
    {
        Text question = null!;
        ItemStrip itemStrip = null!;
        var page = canvas.Child("haul_confirmation").FillParent().Dialog(new(Texts.Haul, "haul_confirmation_title"), panel =>
        {
            question = panel.Message();
            itemStrip = ItemStrip.Build(panel, MostFinds, FindSize);
            panel.Row(static row =>
            {
                row.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.Haul, "back_to_car"), Close);
                // the Enter key doesn't press this button, because a player who keeps pressing it would sell everything
                row.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Haul, "leave_it"), static () =>
                {
                    Close();
                    Controller?.FinishHaul();
                }, name: "confirm");
            });
        }, close: Close).AsPage(PageName);
        page.onEnterPage.Add(() =>
        {
            if (Controller is not { } controller)
                return;
            question.Localized(controller.ConfirmationText);
            itemStrip.Show(controller.ItemsInQuestion);
        });
        return page;
    }

    static HaulController? Controller => World.Current.Scenes.Find<HaulController>();

    static void Close() => Send(new TriggerClosePopup());
}
