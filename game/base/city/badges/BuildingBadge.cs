namespace Vantor;

/// <summary>What may wait for the player in one kind of building. Each lies in the folder of its feature and is found by itself.</summary>
public abstract class BuildingBadge
{
    /// <summary>As its path begins: "pawnshop".</summary>
    public abstract string Building { get; }

    /// <summary>What its record is loaded from when the time of something new has come.</summary>
    public virtual EndpointType Reload => EndpointType.ByPath;

    /// <summary>Adds the tests, the most urgent first.</summary>
    public abstract void AddTests(SceneObject panel);
}
