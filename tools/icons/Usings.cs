global using Tools.Icons;
