namespace Vantor;

/// <summary>A bar that shows the progress of a collection's statue, and the net worth of each statue level.</summary>
public class CollectionBar : Component
{
    public FillBar starsBar = null!;

    /// <summary>The labels for bronze, silver and gold, in this order.</summary>
    public BarStatueLabel[] barStatueLabels = [];

    /// <summary>Shows the progress of a collection that was just completed, with check marks for all its statues up to the new one.</summary>
    public void Fill(CollectionSaveData collectionSaveData, CollectionData collectionData)
    {
        starsBar.ResetBar();
        starsBar.SetTargetFillValue(collectionSaveData.GetTotalProgress());

        // until the reward is collected, the data still contains the new statue as the one in progress
        var newStatueLevel = collectionSaveData.GetInProgressStatueLevel();
        for (var index = 0; index < barStatueLabels.Length; index++)
        {
            var level = (StatuesLevel)index;
            var networth = collectionData.networthPerLevel.GetValueOrDefault(level);
            FillLabel(barStatueLabels[index], isReached: level <= newStatueLevel, (float)networth);
        }
    }

    static void FillLabel(BarStatueLabel label, bool isReached, float networth)
    {
        label.check.SetActive(isReached);
        label.text.Object.SetActive(!isReached);
        label.text.Content = HelperConvertAndFormat.FormatNumber(networth);
    }

    /// <summary>The label of one statue level. It shows the net worth that the player gets for this level, or a check mark if it is reached.</summary>
    public class BarStatueLabel
    {
        public Text text = null!;
        public SceneObject check = null!;
    }
}
