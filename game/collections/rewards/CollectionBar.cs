namespace Vantor;

/// <summary>How far a collection's statue has come, with what each metal is worth.</summary>
public class CollectionBar : Component
{
    /// <summary>One metal: its worth until it is reached, then a check mark.</summary>
    public class BarStatueLabel
    {
        public Text text = null!;
        public SceneObject check = null!;
    }

    public FillBar starsBar = null!;

    /// <summary>Bronze, silver, gold.</summary>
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
            barStatueLabels[level].text.Content = HelperConvertAndFormat.FormatNumber((float)collectionData.networthPerLevel.GetValueOrDefault((StatuesLevel)level));
        }
    }
}
