global using Lexora.Gameplay;
global using Lexora.Gameplay.Domain;
global using Lexora.Gameplay.Models;
global using Lexora.Managers;
global using OrreryGames.Utils;
