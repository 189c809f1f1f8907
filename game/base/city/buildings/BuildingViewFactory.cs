namespace Vantor;

/// <summary>Creates the objects that show buildings in the city. Features register their own classes for their types of buildings.</summary>
public sealed class BuildingViewFactory
{
    readonly Dictionary<BuildingType, Func<SceneObject, BuildingView>> viewConstructors = [];

    public static void RegisterViewType(World world, BuildingType type, Func<SceneObject, BuildingView> build) =>
        world.GetSingleton<BuildingViewFactory>().viewConstructors[type] = build;

    internal static BuildingView CreateView(BuildingType type, SceneObject parent) =>
        parent.World.GetSingleton<BuildingViewFactory>().viewConstructors.TryGetValue(type, out var build) ? build(parent)
        : BuildingView.Build<BuildingView>(parent);
}

/// <summary>A square on which the player can place a statue. A square with a statue produces net worth, which the player collects.</summary>
public interface IStatueSquare
{
    /// <summary>Applies the new save data of the square and its statues after the player has collected their net worth.</summary>
    void SetResponseCollectBuilding(BuildingSaveData square, SquareStatueSaveData[] statues);
}
