namespace Vantor;

/// <summary>When the drawer of items opens.</summary>
public static class DrawerCalls
{
    extension(HelperCore)
    {
        /// <summary>Opens the drawer of items when there is a slot to fill or to rent, else closes it. The tutorial has its own way.</summary>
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
