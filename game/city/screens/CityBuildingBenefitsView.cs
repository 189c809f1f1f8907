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
        var page = root.AddDialog(GetCityText("benefits_title"), view.BuildContent, PopupWidth, view.Close).ConvertToPage(CityPages.BuildingBenefits);
        page.onEnterPage.Add(view.FillMenu);
        return page;
    }

    void BuildContent(SceneObject panel)
    {
        panel.AddRow(row =>
        {
            row.AddFlexibleSpace();
            levelView = row.AddLevelPicture(150);
            row.AddFlexibleSpace();
        });
        buildingDescription = panel.AddEmptyText(Theme.Message);
        benefitBuildingViews = panel.AddBenefitRows(PanelFactory.GetContentWidth(PopupWidth));
    }

    public void FillMenu()
    {
        ResetMenu();
        var building = GameData.SelectedBuilding.buildingSaveData;
        var level = building?.GetBuildingData();
        if (level is null)
            return;

        levelView.Show(level);
        buildingDescription.Content = level.GetBuildingLocalizedDescription();
        benefitBuildingViews.ShowBenefits(building!, level);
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
