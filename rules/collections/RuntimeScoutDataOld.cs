namespace Vantor.RuntimeData;

/// <summary>The scout that searches for the missing items of one collection.</summary>
public class RuntimeScoutDataOld
{
    public bool buy;
    public string collectionId = "";
    public DateTime? endDate;

    public bool IsActive(DateTime now) => buy && endDate >= now;
}
