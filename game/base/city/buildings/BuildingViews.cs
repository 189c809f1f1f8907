namespace Vantor;

/// <summary>Kinds of buildings that have views of their own. These lie with their features, which add them when the game begins.</summary>
public sealed class BuildingViews
{
    readonly Dictionary<BuildingType, Func<SceneObject, BuildingView>> own = [];

    public static void Add(World world, BuildingType type, Func<SceneObject, BuildingView> build) => world.Slot<BuildingViews>().own[type] = build;

    internal static BuildingView Build(BuildingType type, SceneObject parent) =>
        parent.World.Slot<BuildingViews>().own.TryGetValue(type, out var build) ? build(parent) : BuildingView.Build<BuildingView>(parent);
}

/// <summary>A square whose statue earns net worth.</summary>
public interface IStatueSquare
{
    /// <summary>Takes over what the square and the statues have become by a collection.</summary>
    void SetResponseCollectBuilding(BuildingSaveData square, SquareStatueSaveData[] statues);
}
