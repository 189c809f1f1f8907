using static Vantor.CityPanelFactory;

namespace Vantor;

/// <summary>Popup that lists the benefits of the selected building at its current level.</summary>
public class CityBuildingBenefitsView : Component
{
    const float PopupWidth = 540;

    BuildingLevelElement levelView = null!;
    Text buildingDescription = null!;
    BenefitBuildingView[] benefitBuildingViews = [];

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("benefits").FillParent();
        var view = root.Add<CityBuildingBenefitsView>();
        var page = root.AddDialog(GetCityText("benefits_title"), panel =>
        {
            panel.AddRow(row =>
            {
                row.AddFlexibleSpace();
                view.levelView = row.AddLevelPicture(150);
                row.AddFlexibleSpace();
            });
            view.buildingDescription = panel.AddEmptyText(Theme.Message);
            view.benefitBuildingViews = panel.AddBenefitRows(PanelFactory.GetContentWidth(PopupWidth));
        }, PopupWidth, view.Close).ConvertToPage(CityPages.BuildingBenefits);
        page.onEnterPage.Add(view.FillMenu);
        return page;
    }

    public void FillMenu()
    {
        ResetMenu();
        if (GameData.SelectedBuilding.buildingSaveData is not { } record || record.GetBuildingData() is not { } building)
            return;

        levelView.Show(building);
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
