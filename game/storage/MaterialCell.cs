namespace Vantor.UI;

/// <summary>Cell for one building material in the storage's list, with a button to throw the material away.</summary>
public class MaterialCell : Component, IClickable, IHoverable
{
    const string IN_DELETE_MATERIAL = DeleteMaterialView.PageName;

    const float HoveredScale = 1.03f;

    public UIMaterialCard materialUI = null!;
    public SceneObject lightBox = null!;
    public SceneObject deleteButton = null!;
    public AddressableScriptableReference<RuntimePlayerInventoryScriptable> runtimePlayerInventory = new();

    Action<MaterialCell>? clickCallback;

    public BuildingMaterialsData thisMaterial { get; private set; } = new();

    public void SetMaterial(BuildingMaterialsData material, Action<MaterialCell> callback)
    {
        thisMaterial = material;
        clickCallback = callback;
        materialUI.Fill(material);
        deleteButton.SetActive(material.value > 0);
    }

    void IClickable.OnClick(Pointer pointer) => OnClick();

    void IHoverable.OnHover(bool isOver) => Object.LocalScale = new Vector3(isOver ? HoveredScale : 1);

    public void OnClick() => clickCallback?.Invoke(this);

    public void SetSelected(bool selected) => lightBox.SetActive(selected);

    public void OpenDeleteMaterialPopup()
    {
        runtimePlayerInventory.Value.Data.materialSelectedForDeletion = thisMaterial;
        Send(new TriggerOpenPopup(IN_DELETE_MATERIAL));
    }
}
