namespace Vantor.UI;

/// <summary>The filters that the player has set for one list.</summary>
public class FiltersData
{
    public List<FilterData> filters = [];

    /// <summary>Called after the player has changed the filters.</summary>
    public Action? callbackOnEditFilter;
}
