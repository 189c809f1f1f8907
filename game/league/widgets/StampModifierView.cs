namespace Vantor.UI;

/// <summary>What the week favours, as a picture: a category, a set, or a rarity by its colour.</summary>
public class StampModifierView : Component
{
    public Image categoryIcon = null!, collectionIcon = null!;
    public Shape rarityBg = null!;

    public void Fill(LeagueModifier type, string subType)
    {
        categoryIcon.Object.SetActive(type == LeagueModifier.CATEGORY);
        collectionIcon.Object.SetActive(type == LeagueModifier.COLLECTION);
        rarityBg.Object.SetActive(type == LeagueModifier.RARITY);
        if (type == LeagueModifier.CATEGORY)
            categoryIcon.Picture = Icons.Portrait(subType.ToLowerInvariant());
        if (type == LeagueModifier.RARITY)
            rarityBg.Style = Theme.Sign with { Fill = HelperConvertAndFormat.GetRarityColor(HelperConvertAndFormat.ParseEnum<Rarity>(subType)) };
    }
}
