global using Vantor.Events.Gameplay;
