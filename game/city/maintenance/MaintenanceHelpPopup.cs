namespace Vantor;

/// <summary>Popup that explains the city's maintenance when the player sees damage for the first time.</summary>
public static class MaintenanceHelpPopup
{
    const float Width = 520;

    public static UIPage Build(SceneObject canvas)
    {
        var page = BuildDialog(canvas);
        page.onEnterPage.Add(CityMaintenanceSystem.SetIsExplained);
        return page;
    }

    static UIPage BuildDialog(SceneObject canvas) => canvas.Child("upkeep").FillParent().Dialog(CityPanels.CityText("upkeep_title"), static panel =>
    {
        panel.Row(static row =>
        {
            Part(row, "trash_big_dumpster", "upkeep_roads");
            Part(row, "001_renthouse_v_1", "upkeep_houses");
        }, Theme.SpacingL);
        panel.ActionButton(ButtonStyle.Buy, CityPanels.CityText("fine"), Close).PressOnEnter();
    }, Width, Close).AsPage(CityPages.MaintenanceHelp);

    static void Part(SceneObject row, string model, string text) => row.Column(column =>
    {
        column.Emblem(Icons.Portrait(model), 148);
        column.Text(CityPanels.CityText(text), Theme.Message with { Size = 16 });
    }).SetSize((PanelFactory.GetContentWidth(Width) - Theme.SpacingL) / 2);

    static void Close() => Send(new TriggerClosePopup());
}
