namespace Vantor.UI;

/// <summary>A filter for a list of items: a property, and the value that the items must have.</summary>
/// <param name="value">The name of a category, a rarity or a state, depending on the type of the filter.</param>
public record FilterData(ItemFilter fieldType, string value);
