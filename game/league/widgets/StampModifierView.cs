namespace Vantor.UI;

/// <summary>Shows which items get this week's bonus: the icon of their category, the colour of their rarity, or a general icon for a collection.</summary>
public class StampModifierView : Component
{
    public Image categoryIcon = null!, collectionIcon = null!;
    public BoxGraphic rarityBg = null!;

    /// <param name="subType">The name of the category or rarity that gets the bonus. All collections have the same icon.</param>
    public void Fill(LeagueModifier type, string subType)
    {
        // only one of these is visible
        categoryIcon.Object.SetActive(type == LeagueModifier.CATEGORY);
        collectionIcon.Object.SetActive(type == LeagueModifier.COLLECTION);
        rarityBg.Object.SetActive(type == LeagueModifier.RARITY);

        if (type == LeagueModifier.CATEGORY)
            categoryIcon.Picture = Icons.GetModelPicture(subType.ToLowerInvariant());
        if (type == LeagueModifier.RARITY)
        {
            var rarity = HelperConvertAndFormat.ParseEnum<Rarity>(subType);
            rarityBg.Style = Theme.RoundSign with { FillColour = HelperConvertAndFormat.GetRarityColor(rarity) };
        }
    }
}
