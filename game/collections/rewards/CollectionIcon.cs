namespace Vantor.UI;

/// <summary>The icon that shows a collection's rarity.</summary>
public class CollectionIcon : Component
{
    public Image rarityBgImage = null!, rarityIconImage = null!;

    /// <summary>The background pictures of the rarities, indexed by <see cref="Rarity"/>.</summary>
    public Picture?[] raritiesBgImages = [];

    /// <summary>The icons of the rarities, indexed by <see cref="Rarity"/>.</summary>
    public Picture?[] raritiesIconImages = [];

    public void Fill(Rarity collectionRarity)
    {
        rarityBgImage.Picture = raritiesBgImages[(int)collectionRarity];
        rarityIconImage.Picture = raritiesIconImages[(int)collectionRarity];
    }
}
