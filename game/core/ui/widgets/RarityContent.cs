namespace Vantor;

/// <summary>Shows the background that belongs to a rarity.</summary>
public class RarityContent : Component
{
    public SceneObject[] rarityBackground = [];

    public void Fill(int rarity)
    {
        for (var index = 0; index < rarityBackground.Length; index++)
            rarityBackground[index].SetActive(index == rarity);
    }
}
