namespace Vantor;

/// <summary>Creates the views of buildings. Features register their own view classes here when the game starts.</summary>
public sealed class BuildingViewFactory
{
    readonly Dictionary<BuildingType, Func<SceneObject, BuildingView>> builders = [];

    public static void Register(World world, BuildingType type, Func<SceneObject, BuildingView> build) =>
        world.GetSingleton<BuildingViewFactory>().builders[type] = build;

    internal static BuildingView Build(BuildingType type, SceneObject parent) =>
        parent.World.GetSingleton<BuildingViewFactory>().builders.TryGetValue(type, out var build) ? build(parent) : BuildingView.Build<BuildingView>(parent);
}

/// <summary>A statue square, which produces net worth if it has a statue.</summary>
public interface IStatueSquare
{
    /// <summary>Applies the save data of the square and the statues after the net worth was collected.</summary>
    void SetResponseCollectBuilding(BuildingSaveData square, SquareStatueSaveData[] statues);
}
