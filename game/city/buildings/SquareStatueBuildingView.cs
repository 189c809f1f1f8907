namespace Vantor;

/// <summary>A square for one statue, which stands in its middle and earns net worth there.</summary>
public class SquareStatueBuildingView : BuildingView
{
    ModelView? statue;

    protected override void LoadedModelBuilding(SceneObject instantiatedBuilding)
    {
        base.LoadedModelBuilding(instantiatedBuilding);
        statue = null;
        ShowStatue();
    }

    public override void DoPreCollectBuilding()
    {
        DoEndEditModelBuildingFeedback();
        uIBuildingView?.ShowUIView(false);
    }

    /// <summary>Takes over what the square and its statue have become by a collection.</summary>
    public void SetResponseCollectBuilding(BuildingSaveData square, SquareStatueSaveData[] statues)
    {
        BindAnswer(square);
        Player.currentCity.UpdateBuilding(square);
        Player.currentCity.UpdateSquareStatueBuilding(statues, Containers.Get<DatabaseStatueBuildingsScriptable>(), square.playerBuildingId);
        DoEndEditModelBuildingFeedback();
        uIBuildingView?.ShowUIView(true);
    }

    public override void TakeCollected(BuildingSaveData record, PlayerCityData city) =>
        SetResponseCollectBuilding(record, city.GetSquareStatueBuildingByPlacementId(record.playerBuildingId) is { } statue ? [statue] : []);

    /// <summary>Puts the statue of the record on its pedestal, in the metal of its level.</summary>
    public void ShowStatue()
    {
        var shown = GetBuildingStatus() == BuildingStatus.NORMAL ? Player.currentCity.GetSquareStatueBuildingByPlacementId(GetPlayerBuildingId() ?? "") : null;
        if (modelComponent.OrNone() is not { } model || (statue is null && string.IsNullOrEmpty(shown?.statueConfigId)))
            return;
        statue ??= new SceneObject("statue", model.buildingModel)
        {
            Position = model.buildingModel.Get<ModelView>()?.GetPoint("statue")?.Translation ?? model.Object.Position,
        }.Add<ModelView>();
        statue.IsVisible = !string.IsNullOrEmpty(shown?.statueConfigId);
        if (!statue.IsVisible)
            return;
        statue.Skin = shown!.GetStatueLevel().ToString().ToLowerInvariant();
        statue.ModelName = shown.statueConfigId;
    }
}
