namespace Vantor;

/// <summary>Popup that explains the city's maintenance when the player sees damage for the first time.</summary>
public static class CityMaintenanceHelpPopup
{
    const float PopupWidth = 520;

    public static UIPage Build(SceneObject canvas) =>
        canvas.AddChild("upkeep").FillParent().AddDialog(CityPanelFactory.GetCityText("upkeep_title"), static panel =>
        {
            panel.AddRow(static row =>
            {
                AddExplanation(row, "trash_big_dumpster", "upkeep_roads");
                AddExplanation(row, "001_renthouse_v_1", "upkeep_houses");
            }, Theme.SpacingL);
            panel.AddActionButton(ButtonStyle.Primary, CityPanelFactory.GetCityText("fine"), Close).PressOnEnterKey();
        }, PopupWidth, Close).ConvertToPage(CityPages.MaintenanceHelp);

    /// <summary>Adds a column with the picture of a model and a text. There are two of them side by side.</summary>
    static void AddExplanation(SceneObject row, string model, string textKey)
    {
        var column = row.AddColumn();
        column.SetSize((PanelFactory.GetContentWidth(PopupWidth) - Theme.SpacingL) / 2);
        column.AddEmblem(Icons.GetModelPicture(model), size: 148);
        column.AddText(CityPanelFactory.GetCityText(textKey), Theme.Message with { FontSize = 16 });
    }

    static void Close()
    {
        CityMaintenanceSystem.MarkMaintenanceExplained();
        Send(new TriggerClosePopup());
    }
}
