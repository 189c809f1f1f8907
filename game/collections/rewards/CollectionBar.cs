namespace Vantor;

/// <summary>A bar that shows the progress of a collection's statue, and the net worth of each statue level.</summary>
public class CollectionBar : Component
{
    public FillBar starsBar = null!;

    /// <summary>The labels for bronze, silver and gold, in this order.</summary>
    public BarStatueLabel[] barStatueLabels = [];

    public void Fill(CollectionSaveData collectionSaveData, CollectionData collectionData)
    {
        starsBar.ResetBar();
        starsBar.SetTargetFillValue(collectionSaveData.GetTotalProgress());
        var reached = (int)collectionSaveData.GetInProgressStatueLevel();
        for (var level = 0; level < barStatueLabels.Length; level++)
        {
            barStatueLabels[level].check.SetActive(level <= reached);
            barStatueLabels[level].text.Object.SetActive(level > reached);
            barStatueLabels[level].text.Content = HelperConvertAndFormat.FormatNumber(
                (float)collectionData.networthPerLevel.GetValueOrDefault((StatuesLevel)level));
        }
    }

    /// <summary>The label of one statue level. It shows the net worth that the player gets for this level, or a check mark if it is reached.</summary>
    public class BarStatueLabel
    {
        public Text text = null!;
        public SceneObject check = null!;
    }
}
