namespace Vantor;

/// <summary>Shows one of several backgrounds, depending on the rarity of an item.</summary>
public class RarityContent : Component
{
    public SceneObject[] rarityBackground = [];

    public void Fill(int rarity)
    {
        for (var index = 0; index < rarityBackground.Length; index++)
            rarityBackground[index].SetActive(index == rarity);
    }
}
