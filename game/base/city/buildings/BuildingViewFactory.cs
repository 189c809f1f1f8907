namespace Vantor;

/// <summary>Creates the objects that show buildings in the city. Features register their own classes for their types of buildings.</summary>
public sealed class BuildingViewFactory
{
    readonly Dictionary<BuildingType, Func<SceneObject, BuildingView>> viewConstructors = [];

    public static void RegisterViewType(World world, BuildingType type, Func<SceneObject, BuildingView> createView) =>
        world.GetSingleton<BuildingViewFactory>().viewConstructors[type] = createView;

    internal static BuildingView CreateView(BuildingType type, SceneObject parent)
    {
        var viewConstructors = parent.World.GetSingleton<BuildingViewFactory>().viewConstructors;
        if (viewConstructors.TryGetValue(type, out var createView))
            return createView(parent);
        return BuildingView.Build<BuildingView>(parent);
    }
}

/// <summary>A statue square: a place in the city for statues. It produces net worth while it has a statue, and the player collects this net worth.</summary>
public interface IStatueSquare
{
    /// <summary>
    /// Applies the new save data of the statue square and its statues, after the player has collected the net worth that the square has produced.
    /// </summary>
    void SetResponseCollectBuilding(BuildingSaveData square, SquareStatueSaveData[] statues);
}
