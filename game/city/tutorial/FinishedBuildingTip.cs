namespace Vantor;

/// <summary>What was built or repaired waits to be opened: nothing else is as much of a prize.</summary>
public class FinishedBuildingTip : TipComponent
{
    static BuildingView? Finished => Containers.Get<RuntimeCityReferencesScriptable>().Data.BuildingsView.Find(static building =>
        building.GetBuildingStatus() == BuildingStatus.BUILDING && building.CheckEndDateTime() && Containers.Get<RuntimePlayerWalletScriptable>().Data.CheckCosts(building.GetFinalCosts()));

    public override bool CheckActiveTip() => Finished is not null;

    sealed class InTown : ICityTip
    {
        public int Order => -10;

        public TipComponent Build(SceneObject owner) => owner.Add<FinishedBuildingTip>(tip => tip.enableTipFeedbacks = owner.GloveOn(static () => Finished?.modelComponent.OrNone()?.buildingModel));
    }
}
