namespace Vantor;

/// <summary>The number of stored items, which appears in a workshop for a moment when the player collects an item. The item flies to this counter.</summary>
sealed class StorageCounter : Component
{
    const float Width = 150, Height = 38, FadeSeconds = 0.15f;

    /// <summary>The time for which the counter stays visible after the item has arrived.</summary>
    const float SecondsAfterArrival = 1.2f;

    CanvasGroup group = null!;
    SceneObject icon = null!;
    Text amount = null!;

    /// <summary>Builds the hidden counter at the right, below the player's balances. Nothing else is there in the workshops.</summary>
    public static StorageCounter Build(SceneObject page)
    {
        var (pill, text) = page.AddAmountPill("inventory", Width, name: "storage counter");
        pill.PinAt(Anchor.TopRight, size: new(Width, Height), offset: new(-Theme.SpacingL, -RoomHeaderFactory.HeaderDistanceFromTop - Theme.SpacingL));
        return pill.Add<StorageCounter>(counter =>
        {
            counter.icon = pill.Find("picture")!;
            counter.amount = text;
            counter.group = pill.Add<CanvasGroup>(static group =>
            {
                group.Alpha = 0;
                group.CatchesTouches = false;
            });
        });
    }

    /// <summary>Lets the picture of an item fly from its card to this counter, which then counts the item.</summary>
    public void ReceiveItem(string itemConfigId, Image cardPicture)
    {
        // the item is already in the player's data, but the counter doesn't count it before it arrives
        ShowItemCount(GameData.Inventory.itemsData.Count - 1);
        World.Tweens.Kill(group);
        group.TweenAlpha(1, FadeSeconds);

        // the counter must be in front of the page with the item's card, which is still closing
        Object.SetAsLastSibling();
        ItemCardFlight.StartFromCard(Object.Parent!, itemConfigId, cardPicture, icon, onArrived: CountNewItem);
    }

    void CountNewItem()
    {
        ShowItemCount(GameData.Inventory.itemsData.Count);
        Bounce(icon);
        World.Tweens.Kill(group);
        group.Alpha = 1;
        group.TweenAlpha(0, FadeSeconds, delay: SecondsAfterArrival);
    }

    void ShowItemCount(int count) => amount.Content = $"{count}/{GameData.Inventory.itemsLimitCount}";

    static void Bounce(SceneObject icon)
    {
        const float largestScale = 1.5f, seconds = 0.35f;
        icon.LocalScale = new(largestScale);
        icon.TweenScale(Vector3.One, seconds, Ease.BackOut);
    }
}
