namespace Vantor.UI;

/// <summary>Presents a collection with the cards of its items.</summary>
public class CollegeCollectionUnlokedView : Component
{
    public GroupTransition groupTransition = null!;
    public RarityContent rarityContent = null!;
    public Text colectionNameText = null!;

    /// <summary>The parent of the items' cards.</summary>
    public SceneObject itemsContainer = null!;
    public PooledTemplate<UIItemCard> itemCardPrefab = null!;

    /// <summary>The animation and sound effects that are played each time a collection is shown.</summary>
    public FeedbacksSystem? showFeedbacks;

    readonly List<UIItemCard> poolCardItems = [];

    public CollectionData? collectionData { get; private set; }

    public IReadOnlyList<UIItemCard> ItemCards => poolCardItems;

    public void Open() => groupTransition.Show();

    public void Close() => groupTransition.Hide();

    /// <summary>Shows the collection's name, rarity and items. Does nothing if there is no such collection.</summary>
    public virtual void FillCollection(string collectionId)
    {
        collectionData = GameData.CollectionSettings.GetCollectionDataById(collectionId);
        if (collectionData is null)
            return;

        colectionNameText.Content = HelperCore.GetLocalizedCollection(collectionData);
        rarityContent.Fill(rarity: (int)collectionData.rarity);
        FillItems();
        showFeedbacks?.PlayFeedbacks();
    }

    /// <summary>Shows a card for each item of the collection.</summary>
    public void FillItems()
    {
        poolCardItems.ForEach(card => itemCardPrefab.Return(card));
        poolCardItems.Clear();

        foreach (var slot in collectionData?.slotsData ?? [])
        {
            var card = itemCardPrefab.Take(itemsContainer);
            card.Fill(GameData.Items.CreateRuntimeItemById(slot.itemConfigId)).Forget();
            poolCardItems.Add(card);
        }
    }

    public virtual void GoToCollections() =>
        HelperCity.GoDirectlyTo(BuildingType.COLLECTION, moveCamera: true, enterBuildingDirectly: true);

    public virtual void AddLater() => Close();
}
