namespace Vantor;

/// <summary>Shows a label only while the player does certain things in the city.</summary>
public class UILabelView : Component
{
    public BaseTransition labelTransiotion = null!;
    public List<CityBuildingStatus> showOnCityBuildingStatus = [];

    CityBuildingStatus lastBuildingStatus;

    protected override void OnStep()
    {
        var status = Containers.Get<RuntimeCityReferencesScriptable>().Data.CityBuildingStatus;
        if (status == lastBuildingStatus)
            return;
        lastBuildingStatus = status;
        ShowLabel(showOnCityBuildingStatus.Contains(status));
    }

    public void ShowLabel(bool show) => labelTransiotion.DoTween(show);
}
