namespace Vantor;

/// <summary>Opens and closes the drawer of items.</summary>
public static class InventoryDrawerExtensions
{
    extension(HelperCore)
    {
        /// <summary>
        /// Opens the drawer if a slot is free or can be rented, and closes it otherwise. Does nothing during tutorials, which open it themselves.
        /// </summary>
        public static void OpenCloseInventory(Func<SlotDropItem?> getEmptySlot, NewInventory inventory, RentSlot? rentSlot = null)
        {
            if (HelperCore.HasTutorial())
                return;
            if (getEmptySlot() is not null || rentSlot?.IsAvailableToRent() == true)
                inventory.Open();
            else
                inventory.Close();
        }
    }
}
