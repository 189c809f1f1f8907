using static Vantor.CityPanels;

namespace Vantor;

/// <summary>Popup that lists the benefits of the selected building at its current level.</summary>
public class CityBuildingBenefitsView : Component
{
    const float Width = 540;

    BuildingLevelElement level = null!;
    Text buildingDescription = null!;
    BenefitBuildingView[] benefitBuildingViews = [];

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("benefits").FillParent();
        var view = root.Add<CityBuildingBenefitsView>();
        var page = root.Dialog(CityText("benefits_title"), panel =>
        {
            panel.Row(row =>
            {
                row.FlexibleSpace();
                view.level = row.LevelElement(150);
                row.FlexibleSpace();
            });
            view.buildingDescription = panel.Text("", Theme.Message);
            view.benefitBuildingViews = panel.BenefitRows(PanelFactory.GetContentWidth(Width));
        }, Width, view.Close).AsPage(CityPages.Benefits);
        page.onEnterPage.Add(view.FillMenu);
        return page;
    }

    public void FillMenu()
    {
        ResetMenu();
        if (DataContainers.Get<RuntimeSelectedSaveBuildingScriptable>().Data.buildingSaveData is not { } record || record.GetBuildingData() is not { } building)
            return;
        level.Show(building);
        buildingDescription.Content = building.GetBuildingLocalizedDescription();
        benefitBuildingViews.ShowBenefits(record, building);
    }

    void ResetMenu()
    {
        foreach (var row in benefitBuildingViews)
            row.ResetBenefitView();
    }

    public void Close()
    {
        ResetMenu();
        Send(new TriggerClosePopup(closeAllPopups: true));
    }
}
