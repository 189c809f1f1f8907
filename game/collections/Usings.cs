global using Vantor.GalleryGrid;
