/// <summary>Base class of the containers that hold the game's data: settings, databases and the current state.</summary>
public abstract class BaseScriptableObject(string uniqueID)
{
    /// <summary>The id by which the rest of the game finds this container.</summary>
    public string UniqueID = uniqueID;

    /// <summary>Creates a container whose class has only this one object. The container's id is the name of the class.</summary>
    protected BaseScriptableObject() : this("") => UniqueID = GetType().Name;
}
