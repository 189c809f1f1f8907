global using Vantor.Cleanning;
global using Vantor.College;
global using Vantor.Events.Gameplay;
global using Vantor.GalleryGrid;
global using Vantor.RepairShop;
