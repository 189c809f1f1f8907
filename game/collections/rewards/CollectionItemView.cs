namespace Vantor;

/// <summary>Shows one item of a collection: its card, its story, and the net worth that it adds.</summary>
public partial class CollectionItemView : Component
{
    /// <summary>A text with the icon of the net worth and a number.</summary>
    const string NETWORTH_FORMAT = "<sprite=5> {0}";

    public GroupTransition groupTransition = null!;
    public UIItemCard itemCard = null!;
    public SceneObject? lorePanel;
    public Text loreText = null!, itemNetworth = null!;

    /// <summary>True if the view opens by itself when information about an item is requested.</summary>
    public bool listenEvents = true;

    readonly Listeners listeners = new();
    Action? onCloseCallback;

    protected override void OnEnabled()
    {
        if (listenEvents)
            listeners.Add<TriggerItemInfoRequest>(ShowRequestedItem);
    }

    void ShowRequestedItem(TriggerItemInfoRequest request)
    {
        if (request.runtimeItemData is null)
            return;

        Fill(request.runtimeItemData.itemConfigId, request.onCloseCallback).Forget();
        Open();
    }

    protected override void OnDisabled()
    {
        listeners.RemoveAll();

        // the page behind this view can close by itself, for example when an invitation to an auction ends
        groupTransition.SetState(false);
    }

    /// <summary>Fills the view. The item's story is only shown if the player has found the item before.</summary>
    public async Task Fill(string itemConfigId, Action? onCloseCallback = null)
    {
        this.onCloseCallback = onCloseCallback;
        var item = GameData.Items.CreateRuntimeItemById(itemConfigId);

        // the album has an entry for each item that the player has found
        var catalogEntry = GameData.Catalog.GetCatalogSaveDataByItemConfigId(itemConfigId);
        item.acquisitionDate = catalogEntry?.addedDate ?? default;

        var hasKnownLore = catalogEntry is not null && item.Definition.HasLore();
        lorePanel?.SetActive(hasKnownLore);
        if (hasKnownLore)
            loreText.Content = item.Definition.GetLore(storyNumber: 1);

        var networth = HelperConvertAndFormat.FormatNumber(item.Definition.networth);
        itemNetworth.Content = TextFormat.FillPlaceholders(NETWORTH_FORMAT, networth);
        await itemCard.Fill(item, useFullPrice: true);
    }

    public void Open() => groupTransition.Show();

    public void Close()
    {
        groupTransition.Hide();
        var callback = onCloseCallback;
        onCloseCallback = null;
        callback?.Invoke();
    }
}
