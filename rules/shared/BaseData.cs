namespace Vantor;

/// <summary>Base of the records that have an id.</summary>
public class BaseData
{
    public string id = "";
}
