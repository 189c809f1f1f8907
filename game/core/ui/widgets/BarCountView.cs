namespace Vantor;

/// <summary>A row of parts of which the first ones are lit.</summary>
public class BarCountView : Component
{
    public SceneObject[] barObjects = [];

    public void Fill(int amount)
    {
        for (var index = 0; index < barObjects.Length; index++)
            barObjects[index].SetActive(index < amount);
    }

    public void Clear() => Fill(0);
}
