namespace Vantor.UI;

/// <summary>One filter of a list of items.</summary>
/// <param name="value">A category, a rarity or a state, by name.</param>
public record FilterData(ItemFilter fieldType, string value);
