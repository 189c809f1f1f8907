namespace Vantor.UI;

/// <summary>Asks whether the other items should really stay behind.</summary>
static class HaulConfirmation
{
    public const string PageName = "IN_HAUL_CONFIRMATION";

    const int MostFinds = 5;
    const float FindSize = 80;

    public static UIPage Build(SceneObject canvas)
    {
        Text question = null!;
        FindsStrip finds = null!;
        var page = canvas.Child("haul_confirmation").Filling().Dialog(new(Texts.Haul, "haul_confirmation_title"), panel =>
        {
            question = panel.Message();
            finds = FindsStrip.Build(panel, MostFinds, FindSize);
            panel.Row(static row =>
            {
                row.ActionButton(Style.Quiet, new LocalizedText(Texts.Haul, "back_to_car"), Close);
                // no key confirms this: a player who keeps pressing Enter would sell everything
                row.ActionButton(Style.Go, new LocalizedText(Texts.Haul, "leave_it"), static () =>
                {
                    Close();
                    Controller?.FinishHaul();
                }, name: "confirm");
            });
        }, close: Close).Page(PageName);
        page.onEnterPage.Add(() =>
        {
            if (Controller is not { } controller)
                return;
            question.Localized(controller.Question);
            finds.Show(controller.Doubtful);
        });
        return page;
    }

    static HaulController? Controller => World.Current.Scenes.Find<HaulController>();

    static void Close() => Send(new TriggerClosePopup());
}
