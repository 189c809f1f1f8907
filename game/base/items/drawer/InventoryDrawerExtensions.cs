namespace Vantor;

/// <summary>Opens and closes the inventory drawer on a building's page.</summary>
public static class InventoryDrawerExtensions
{
    extension(HelperCore)
    {
        /// <summary>
        /// Opens the inventory drawer if the building has an empty slot or one to rent, and closes it otherwise. Does nothing during a tutorial, because the
        /// tutorial opens the drawer itself.
        /// </summary>
        public static void OpenCloseInventory(Func<SlotDropItem?> getEmptySlot, NewInventory inventory, RentSlot? rentSlot = null)
        {
            if (HelperCore.HasTutorial())
                return;

            var hasPlaceForItem = getEmptySlot() is not null || rentSlot?.IsAvailableToRent() == true;
            if (hasPlaceForItem)
                inventory.Open();
            else
                inventory.Close();
        }
    }
}
