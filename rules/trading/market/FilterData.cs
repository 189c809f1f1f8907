namespace Vantor.UI;

/// <summary>One filter for a list of items.</summary>
/// <param name="value">The name of a category, a rarity or a state, depending on the type of the filter.</param>
public record FilterData(ItemFilter fieldType, string value);
