using Engine;
using Vantor.RuntimeData;
using Vantor.SettingsData;
using Vantor.UI;

namespace Vantor;

/// <summary>Tells how long it takes to dismantle an item, and what that gives.</summary>
public class ItemInfoViewItemDismantle : ItemInfoView
{
    const string MATERIAL_AMOUNT_TEXT_LOCATION = "dismantle_for";

    public AddressableScriptableReference<SettingsDismantleScriptable> settingsDismantle = new();
    public Text? materialsText;

    public override void SetActiveItemInfoView(bool enable)
    {
        base.SetActiveItemInfoView(enable);
        if (!enable || GetItemCell()?.runtimeItemData is not { } item)
            return;
        var tab = settingsDismantle.Value.Data.itemTab;
        SetText(HelperConvertAndFormat.TimeSpanToTimeText(tab.GetTimeByItemData(item))!);
        materialsText?.Content = TextFormat.Fill(StringTables.Get(Texts.Dismantle, MATERIAL_AMOUNT_TEXT_LOCATION), tab.GetMaterialsByItemData(item));
    }
}

/// <summary>Tells how many parts a frame gives.</summary>
public class ItemInfoViewFrameDismantle : ItemInfoView
{
    const string TEXT_INFO_KEY = "maximum_reward_between";

    public override void SetActiveItemInfoView(bool enable)
    {
        base.SetActiveItemInfoView(enable);
        if (!enable || GetItemCell()?.runtimeItemData is not { Kind: { assemblyItemData: { } frame } kind })
            return;
        var (least, most) = kind.itemType == ItemType.ASSEMBLED_ITEM ? (frame.parts.Length, frame.parts.Length) : (frame.minParts, frame.maxParts);
        SetText(TextFormat.Fill(StringTables.Get(Texts.Dismantle, TEXT_INFO_KEY), least, most));
    }
}
