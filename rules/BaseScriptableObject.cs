/// <summary>Base of the data containers: settings, databases, and what the game remembers while it runs.</summary>
public abstract class BaseScriptableObject
{
    /// <summary>By this every feature finds the container. Kinds of which there is one are named after themselves.</summary>
    public string UniqueID;

    protected BaseScriptableObject() => UniqueID = GetType().Name;
}
