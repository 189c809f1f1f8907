namespace Vantor;

/// <summary>A label that is only visible in certain states of the city.</summary>
public class UILabelView : Component
{
    public BaseTransition labelTransiotion = null!;
    public List<CityBuildingStatus> showOnCityBuildingStatus = [];

    CityBuildingStatus lastBuildingStatus;

    protected override void OnStep()
    {
        var status = GameData.City.CityBuildingStatus;
        if (status == lastBuildingStatus)
            return;

        lastBuildingStatus = status;
        ShowLabel(showOnCityBuildingStatus.Contains(status));
    }

    public void ShowLabel(bool show) => labelTransiotion.DoTween(show);
}
