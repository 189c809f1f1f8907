namespace Vantor;

/// <summary>Tip that points to a building whose construction is finished. It comes before all other tips in the city.</summary>
public class FinishedBuildingTip : TipComponent
{
    static BuildingView? FinishedBuilding => GameData.City.BuildingsView.Find(CanBeCompleted);

    static bool CanBeCompleted(BuildingView building)
    {
        var isTimeOver = building.GetBuildingStatus() == BuildingStatus.BUILDING && building.CheckEndDateTime();
        return isTimeOver && GameData.Wallet.CheckCosts(building.GetFinalCosts());
    }

    public override bool CheckActiveTip() => FinishedBuilding is not null;

    sealed class FinishedBuildingTipDefinition : ICityTipDefinition
    {
        public int TipOrder => -10;

        public TipComponent CreateTip(SceneObject owner) => owner.Add<FinishedBuildingTip>(tip =>
            tip.enableTipFeedbacks = owner.AddPointingHand(static () => FinishedBuilding?.modelComponent.NullIfDestroyed()?.buildingModel));
    }
}
