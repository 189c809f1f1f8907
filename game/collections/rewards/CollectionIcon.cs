namespace Vantor.UI;

/// <summary>The badge of a collection's rarity.</summary>
public class CollectionIcon : Component
{
    public Image rarityBgImage = null!, rarityIconImage = null!;

    /// <summary>By <see cref="Rarity"/>.</summary>
    public Picture?[] raritiesBgImages = [], raritiesIconImages = [];

    public void Fill(Rarity collectionRarity)
    {
        rarityBgImage.Picture = raritiesBgImages[(int)collectionRarity];
        rarityIconImage.Picture = raritiesIconImages[(int)collectionRarity];
    }
}
