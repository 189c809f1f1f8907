/// <summary>Base of the data containers: settings, databases, and what the game remembers while it runs.</summary>
public abstract class BaseScriptableObject(string uniqueID)
{
    /// <summary>By this every feature finds the container.</summary>
    public string UniqueID = uniqueID;

    /// <summary>For kinds of which there is one: it is named after its kind.</summary>
    protected BaseScriptableObject() : this("") => UniqueID = GetType().Name;
}
