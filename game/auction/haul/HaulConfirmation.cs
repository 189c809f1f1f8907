namespace Vantor.UI;

/// <summary>Asks whether what stays behind may stay there.</summary>
static class HaulConfirmation
{
    public const string PageName = "IN_HAUL_CONFIRMATION";

    public static UIPage Build(SceneObject canvas)
    {
        Text question = null!;
        var page = canvas.Child("haul_confirmation").Filling().Dialog(new(Texts.Haul, "haul_confirmation_title"), panel =>
        {
            question = panel.Message();
            panel.Row(static row =>
            {
                row.ActionButton(Style.Quiet, new LocalizedText(Texts.Haul, "back_to_car"), Close);
                row.ActionButton(Style.Go, new LocalizedText(Texts.Haul, "leave_it"), static () =>
                {
                    Close();
                    Controller?.FinishHaul();
                }, name: "confirm").OnEnter();
            });
        }, close: Close).Page(PageName);
        page.onEnterPage.Add(() => question.Localized(Controller?.Question ?? new(Texts.Haul, "haul_confirmation_text")));
        return page;
    }

    static HaulController? Controller => World.Current.Scenes.Find<HaulController>();

    static void Close() => Send(new TriggerClosePopup());
}
