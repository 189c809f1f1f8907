namespace Vantor;

/// <summary>Base class for records with an id.</summary>
public class BaseData
{
    public string id = "";
}
