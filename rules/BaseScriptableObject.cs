/// <summary>Base class of the data containers. They hold settings, databases and runtime data.</summary>
public abstract class BaseScriptableObject(string uniqueID)
{
    /// <summary>The id by which the rest of the game finds this container.</summary>
    public string UniqueID = uniqueID;

    /// <summary>For a class with only one container: its id is the name of the class.</summary>
    protected BaseScriptableObject() : this("") => UniqueID = GetType().Name;
}
